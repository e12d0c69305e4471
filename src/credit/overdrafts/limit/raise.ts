/*
 * Leads the customer from the list of overdrafts to a confirmed raise of one of them. The chosen
 * overdraft and the list give the base of the requests, the chosen deposits are added to it, and
 * the bank calculates the new limit. From then on a single order record, built in `askLimit`,
 * travels through the pages for the added amount, the terms and the confirmation until
 * `orderRaise` takes it. A page binds its button to the step that follows, and the terms must be
 * agreed to before the confirmation opens.
 */
import type { Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { join } from "../../../core/markup.ts";
import type { RouteEntry } from "../../../core/service.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { amountIn, factSection } from "../../../screen/facts.ts";
import { clearElement, setValueElement } from "../../../screen/fields/fields.ts";
import { unlessAgreed } from "../../../screen/fields/marks.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText, say } from "../../../texts/texts.ts";
import { amountSection, depositSection, dueOn, showDetail } from "../../creditDetail.ts";
import { overdraftEnds } from "../facts.ts";
import type { Overdraft } from "../functions.ts";
import { type OpenedList, type OverdraftService, openOverdraftList } from "../list.ts";
import { chooseOne, offerDeposits } from "./depositPicker.ts";
import { heldDeposits, heldToRaise, type RaisedOverdraft, type Raising } from "./functions.ts";
import { goOnIfAgreed } from "./goOn.ts";
import { limitAfter, orderRaise, type RaiseOrder } from "./orderRaise.ts";

/**
 * The ids also form selectors: `_tieptuc` is appended for a page's button, and `_detail` for the
 * place where `PAGE` gets its content.
 */
const DEPOSITS = "modifyOverDraft";
const ADDED = "detailModifyOverDraft";
const PAGE = "increaseOverDraft";
const CONFIRMATION = "increaseOverDraftContinue";
const TERMS = "loan-term-condition-expand";

/**
 * Inside `chooseDeposits` and `askLimit` the name `raising` means the request's fields and hides
 * this constant.
 */
const raising: OverdraftService = {
  view: "view/bank-service/overdraft/modify",
  page: "listOverdraft",
  productCode: "EXTENDS_OVER_DRAFT",
  titles: () => ({ number: getText("ovdInfo.info_1"), limit: getText("loanInfo.info_15"), ends: overdraftEnds() }),
  note: () => say("Quý khách bấm vào số tài khoản thấu chi để điều chỉnh tăng thấu chi.", "Tap an overdraft to raise its limit."),
  open: chooseDeposits,
};

export const openOverdraftsToRaise = (entry: RouteEntry): void => openOverdraftList(raising, entry);

/** Lets the customer choose further deposits to secure an overdraft with. */
function chooseDeposits({ ovdAccountNo = "" }: Overdraft, { visit, categoryCode, clientRequestId, list }: OpenedList): void {
  // `as const` keeps the product code a literal type instead of widening it to string.
  const service = { categoryCode, productCode: "EXTENDS_OVER_DRAFT" } as const;
  const header = { ...service, sourceType: "", clientRequestId } as const;
  // The codes stand both in the header and beside it. `heldToRaise` is spread last, so its fields
  // win over earlier ones of the same name.
  const raising = { header, ...service, requestType: "3", ovdAccountNo, ...heldToRaise(list) } as const;
  visit.ask(
    "savQueryListAccountTD",
    { ...raising },
    {
      done(offered) {
        // `chosen` is a function and is called at the tap, so the request takes the deposits
        // selected at that moment, not those selected when the page opened.
        const chosen = offerDeposits(DEPOSITS, offered, { group: getText("common.MRVH"), ends: dueOn() });
        bindClick(`#${DEPOSITS}_tieptuc`, () => askLimit(visit, { ...raising, ...heldDeposits(offered) }, chosen()));
      },
    },
  );
}

/** Asks what these deposits would add. */
function askLimit(visit: Visit, raising: Raising, deposits: Deposit[]): void {
  // With no deposit chosen, the customer gets a message and the bank isn't asked.
  if (deposits.length === 0) return popUp(chooseOne());
  // An answer in which `readMoney` finds no amount, or 0, ends in the error dialog, so no page
  // offers a raise by nothing. The account number is copied from the request, which replaces
  // whatever the answer has in that field.
  const goOn = (overdraft: RaisedOverdraft) =>
    readMoney(overdraft.ovdLimitExtends)
      ? showAdded({ raising, overdraft: { ...overdraft, ovdAccountNo: raising.ovdAccountNo }, deposits })
      : popUp(getText("mes.service_error"));
  // `goOnIfAgreed` gets the same `goOn` as `done`, so an answer that comes by way of the failure
  // still has to pass the check of the amount.
  visit.ask(
    "calculateExtendsOverDraft",
    { ...raising, listAccountSaving: deposits },
    { dialog: DIALOG_MODE.HIDDEN, done: goOn, failed: goOnIfAgreed("SAV-0144", "common.cancel", goOn) },
  );
}

function showAdded(order: RaiseOrder): void {
  const { overdraft } = order;
  const added = say("Số tiền vay được tăng thêm (đ)", "Loan amount added (d)");
  showDetail(
    ADDED,
    amountSection(added, overdraft.ovdLimitExtends),
    factSection(say("Thông tin số tiền vay tăng thêm", "Added loan amount information"), [
      [getText("loanInfo.name"), overdraft.ovdOwner],
      [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
      [added, amountIn(overdraft.ovdLimitExtends)],
    ]),
  );
  bindClick(`#${ADDED}_tieptuc`, () => showRaise(order));
}

/** The overdraft before and after. The customer agrees to its terms. */
function showRaise(order: RaiseOrder): void {
  setValueElement(`#${PAGE}_detail`, raiseSections(order));
  // Agreement belongs to one raise: the terms box is cleared before the page shows, so that a tick
  // from an earlier one doesn't count.
  clearElement(`#${TERMS}`);
  changePage(PAGE);
  bindClick(`#${PAGE}_tieptuc`, () => {
    // The box is examined at the tap. A text means that agreement is missing and is shown, while
    // an empty result lets the order go on.
    const problem = unlessAgreed(TERMS, notAgreed());
    if (problem) popUp(problem);
    else confirmRaise(order);
  });
}

function confirmRaise(order: RaiseOrder): void {
  const added = say("Số tiền vay được cấp thêm (đ)", "Further loan amount granted (d)");
  // Passing `added` here gives the sections the row that the terms page leaves out.
  showDetail(CONFIRMATION, amountSection(added, order.overdraft.ovdLimitExtends), raiseSections(order, added));
  // Repeated taps hand over the same record, not a copy.
  bindClick(`#${CONFIRMATION}_tieptuc`, () => orderRaise(order));
}

const notAgreed = () =>
  say(
    "Quý khách chưa đồng ý điều khoản về việc cấp hạn mức thấu chi của Ngân hàng",
    "You have not agreed with the Bank's terms for granting an overdraft limit",
  );

/** What is added has a row where it is given a label. */
const raiseSections = ({ overdraft, deposits }: RaiseOrder, added?: string) =>
  join(
    depositSection(getText("bankService.loan.open.cackhoantkcamcotitle"), deposits),
    factSection(say("Thông tin thấu chi", "Your overdraft"), [
      [getText("loanInfo.name"), overdraft.ovdOwner],
      [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
      [getText("loanInfo.info_15"), amountIn(overdraft.ovdLimit)],
      [added, amountIn(overdraft.ovdLimitExtends)],
      [limitAfter(), amountIn(overdraft.ovdLimitTotal)],
      [getText("loanInfo.rate"), overdraft.ovdInterest],
      [say("Ngày điều chỉnh tăng thấu chi", "Date of the change"), overdraft.ovdStartDate],
      [overdraftEnds(), overdraft.ovdEndDate],
    ]),
  );
