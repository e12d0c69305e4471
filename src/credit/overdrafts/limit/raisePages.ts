/*
 * Guides the customer through the pages of a raise, from choosing an overdraft to confirming its
 * new limit. A tap in the list opens the deposit picker, and `askRaise` has the bank calculate
 * what the chosen deposits add. If the amount is usable, it builds a `RaiseOrder`, which the later
 * pages show and pass on unchanged. `raiseOverdraftLimit` receives it at the end, so what is
 * ordered is what was shown. The buttons are bound as their pages open, with the order held in the
 * handler.
 */
import type { Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { joinHtml } from "../../../core/markup.ts";
import type { Service } from "../../../core/service.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { amountOrBlank, factSection } from "../../../screen/facts.ts";
import { termsProblem } from "../../../screen/fields/checkBoxes.ts";
import { clearElement, writeValue } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText, say } from "../../../texts/texts.ts";
import { amountSection, depositSection, dueDateLabel, openDetailPage } from "../../creditDetail.ts";
import { overdraftEndLabel } from "../facts.ts";
import type { Overdraft } from "../functions.ts";
import { type ListDefinition, type ListPage, openOverdraftList } from "../list.ts";
import { continueIfAgreed } from "./continueIfAgreed.ts";
import { noDepositChosenText, openDepositPicker } from "./depositPicker.ts";
import { makeDepositScreenFields, makeRaiseScreenFields, type RaisedOverdraft, type Raising } from "./functions.ts";
import { newLimitLabel, type RaiseOrder, raiseOverdraftLimit } from "./raiseOverdraftLimit.ts";

/**
 * These ids must match the markup of the view, since the selectors for buttons and content are put
 * together from them, as in `#increaseOverDraft_tieptuc`.
 */
const DEPOSITS = "modifyOverDraft";
const ADDED = "detailModifyOverDraft";
const PAGE = "increaseOverDraft";
const CONFIRMATION = "increaseOverDraftContinue";
const TERMS = "loan-term-condition-expand";

const raisingList: ListDefinition = {
  view: "view/bank-service/overdraft/modify",
  page: "listOverdraft",
  productCode: "EXTENDS_OVER_DRAFT",
  // `labels` and `note` are functions, so their texts are looked up when the list opens and not
  // when the module loads.
  labels: () => ({ number: getText("ovdInfo.info_1"), limit: getText("loanInfo.info_15"), ends: overdraftEndLabel() }),
  note: () => say("Quý khách bấm vào số tài khoản thấu chi để điều chỉnh tăng thấu chi.", "Tap an overdraft to raise its limit."),
  open: openAddedDeposits,
};

/** Opens the list of the customer's overdrafts. A tap on one opens the pages on which they raise its limit. */
export const openOverdraftsToRaise = (service: Service): void => openOverdraftList(raisingList, service);

/** Opens the page on which the customer chooses further deposits to secure an overdraft. */
function openAddedDeposits({ ovdAccountNo = "" }: Overdraft, { visit, categoryCode, clientRequestId, list }: ListPage): void {
  // The literal types kept by `as const` let the product code fit types that accept just certain
  // codes.
  const codes = { categoryCode, productCode: "EXTENDS_OVER_DRAFT" } as const;
  // `clientRequestId` is the id under which the list was requested, so the requests for the raise
  // carry the id of the list they started from.
  const header = { ...codes, sourceType: "", clientRequestId } as const;
  // The account number defaults to an empty string if the overdraft has none. Fields from the list
  // come last and override equal names.
  const raising = { header, ...codes, requestType: "3", ovdAccountNo, ...makeRaiseScreenFields(list) } as const;
  visit.ask(
    "savQueryListAccountTD",
    { ...raising },
    {
      done(offered) {
        // Returns a function that reads the selection. Calling it in the click handler, and not
        // here, is what picks up the customer's later changes.
        const chosen = openDepositPicker(DEPOSITS, offered, { heading: getText("common.MRVH"), ends: dueDateLabel() });
        // The fields taken from the offered deposits join the request at this point, because they
        // aren't known until this answer has arrived.
        bindClick(`#${DEPOSITS}_tieptuc`, () => askRaise(visit, { ...raising, ...makeDepositScreenFields(offered) }, chosen()));
      },
    },
  );
}

/** Asks the bank by how much these deposits raise the limit, and opens the page with the amount. */
function askRaise(visit: Visit, raising: Raising, deposits: Deposit[]): void {
  // Stops before the request, so the bank is never asked to calculate a raise without deposits.
  if (deposits.length === 0) return popUp(noDepositChosenText());
  // Both ways to an order pass through here. An added amount that reads as 0 leads to the error
  // dialog and no order is built. Otherwise the order gets the account number that was asked
  // about, whatever the answer says.
  const goOn = (overdraft: RaisedOverdraft) =>
    readMoney(overdraft.ovdLimitExtends)
      ? openAddedAmount({ raising, overdraft: { ...overdraft, ovdAccountNo: raising.ovdAccountNo }, deposits })
      : popUp(getText("mes.service_error"));
  // The failure handler is given the code "SAV-0144" and `goOn`, so a calculation accepted there
  // meets the same check as an ordinary answer.
  visit.ask(
    "calculateExtendsOverDraft",
    { ...raising, listAccountSaving: deposits },
    { dialog: DIALOG_MODE.HIDDEN, done: goOn, failed: continueIfAgreed("SAV-0144", "common.cancel", goOn) },
  );
}

/**
 * Shows the increase alone. The limits before and after follow on the next page.
 */
function openAddedAmount(order: RaiseOrder): void {
  const { overdraft } = order;
  const added = say("Số tiền vay được tăng thêm (đ)", "Loan amount added (d)");
  openDetailPage(
    ADDED,
    amountSection(added, overdraft.ovdLimitExtends),
    factSection(say("Thông tin số tiền vay tăng thêm", "Added loan amount information"), [
      [getText("loanInfo.name"), overdraft.ovdOwner],
      [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
      [added, amountOrBlank(overdraft.ovdLimitExtends)],
    ]),
  );
  bindClick(`#${ADDED}_tieptuc`, () => openRaiseTerms(order));
}

/** Opens the page with the limit before and after the raise, on which the customer agrees to the terms. */
function openRaiseTerms(order: RaiseOrder): void {
  // No label is passed, so the row for the added amount has `undefined` in place of one.
  writeValue(`#${PAGE}_detail`, raiseSections(order));
  // Must happen on each opening, or agreement given for one raise could stand for the next.
  clearElement(`#${TERMS}`);
  changePage(PAGE);
  // Nothing moves on while `termsProblem` returns a text. The customer stays on this page and can
  // tap again after ticking the box.
  bindClick(`#${PAGE}_tieptuc`, () => {
    const problem = termsProblem(TERMS, termsNotAgreedText());
    if (problem) popUp(problem);
    else openRaiseConfirmation(order);
  });
}

function openRaiseConfirmation(order: RaiseOrder): void {
  const added = say("Số tiền vay được cấp thêm (đ)", "Further loan amount granted (d)");
  // The amount stands at the top and, because `added` is passed, again as a row between the old
  // limit and the new one.
  openDetailPage(CONFIRMATION, amountSection(added, order.overdraft.ovdLimitExtends), raiseSections(order, added));
  // The handler keeps this one `order`, so a second tap passes the identical record, as
  // `raiseOverdraftLimit` requires.
  bindClick(`#${CONFIRMATION}_tieptuc`, () => raiseOverdraftLimit(order));
}

const termsNotAgreedText = () =>
  say(
    "Quý khách chưa đồng ý điều khoản về việc cấp hạn mức thấu chi của Ngân hàng",
    "You have not agreed with the Bank's terms for granting an overdraft limit",
  );

/** Returns the deposits and the facts of a raise. With the label `added` the facts include the amount by which the limit rises. */
const raiseSections = ({ overdraft, deposits }: RaiseOrder, added?: string) =>
  joinHtml(
    depositSection(getText("bankService.loan.open.cackhoantkcamcotitle"), deposits),
    factSection(say("Thông tin thấu chi", "Your overdraft"), [
      [getText("loanInfo.name"), overdraft.ovdOwner],
      [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
      [getText("loanInfo.info_15"), amountOrBlank(overdraft.ovdLimit)],
      [added, amountOrBlank(overdraft.ovdLimitExtends)],
      [newLimitLabel(), amountOrBlank(overdraft.ovdLimitTotal)],
      [getText("loanInfo.rate"), overdraft.ovdInterest],
      [say("Ngày điều chỉnh tăng thấu chi", "Date of the change"), overdraft.ovdStartDate],
      [overdraftEndLabel(), overdraft.ovdEndDate],
    ]),
  );
