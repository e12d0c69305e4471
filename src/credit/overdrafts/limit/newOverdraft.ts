/*
 * Leads the customer from choosing deposits to confirming a new overdraft. Ticked deposits and a
 * picked suggestion both end in `askPlan`, which gets the bank's offer and passes it to
 * `openPlan`. There the ticked purposes complete the order, which the confirmation page shows and
 * hands to `createOverdraft`. The visit and header made at the start are reused in the later
 * steps, so these must be reached through `openNewOverdraft`.
 */
import { showFailure } from "../../../backend/failures.ts";
import { startVisit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { fillHtml, joinHtml, safe, toSafeHtml } from "../../../core/markup.ts";
import type { Service } from "../../../core/service.ts";
import { toArray } from "../../../core/values.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { findIn } from "../../../screen/elements.ts";
import { amountOrBlank, factSection } from "../../../screen/facts.ts";
import { termsProblem } from "../../../screen/fields/checkBoxes.ts";
import { clearElement, writeValue } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { openHome } from "../../../screen/pages/home.ts";
import { loadView } from "../../../screen/pages/loader.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText } from "../../../texts/texts.ts";
import { amountSection, depositSection, openDetailPage } from "../../creditDetail.ts";
import { type Opening, openOverdraftAdvice } from "./advice.ts";
import { continueIfAgreed } from "./continueIfAgreed.ts";
import { createOverdraft, type OverdraftOrder, purposeNames } from "./createOverdraft.ts";
import { noDepositChosenText, openDepositPicker } from "./depositPicker.ts";
import { makeNewOverdraftScreenFields, type PlannedOverdraft, type Purpose } from "./functions.ts";

/**
 * The three pages in the order in which the customer sees them. The names also start the ids of
 * elements, such as `#openOverDraft_plan`.
 */
const LIST = "createOverDraft";
const PAGE = "openOverDraft";
const SUMMARY = "detailOverDraft";

/** Opens the first page for a new overdraft, on which the customer ticks the deposits that secure it. */
export function openNewOverdraft(service: Service): void {
  const visit = startVisit(LIST);
  const codes = { categoryCode: service.categoryCode ?? "", productCode: "CREATE_OVER_DRAFT" } as const;
  const header = { ...codes, sourceType: "" } as const;
  // `||` rather than `??` lets an empty title fall back to the category name too.
  const opening = { visit, header, title: service.title || service.categoryName || "" };
  loadView("view/bank-service/overdraft/create", () =>
    visit.ask(
      "savQueryListAccountTD",
      { header, ...codes, requestType: "2", ...makeNewOverdraftScreenFields(opening.title) },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done(list) {
          const chosen = openDepositPicker(LIST, list, { heading: getText("common.PN") });
          // Calls `chosen` inside the handler, so that each tap sends the deposits ticked at that
          // moment.
          bindClick(`#${LIST}_tiepTuc`, () => askPlan(opening, chosen()));
          bindClick(`#${LIST}_tuvan`, () => openOverdraftAdvice(opening, list, (deposits) => askPlan(opening, deposits)));
        },
        // This one refusal leads to the home page without `showFailure`. Any other code, or a
        // failure without an answer, is shown.
        failed: (answer, problem) => (answer?.resultCode === "SAV-0080" ? openHome() : showFailure(answer, problem)),
      },
    ),
  );
}

/** Asks the bank which overdraft it offers on these deposits, and opens the page with it. */
function askPlan({ visit, header }: Opening, deposits: Deposit[]): void {
  // Stops before the bank is asked. The check sits here because both ways of choosing deposits
  // pass through this function.
  if (deposits.length === 0) return popUp(noDepositChosenText());
  // Handles a plain success as well as a refusal that the customer accepted, so both need a limit.
  // If `readMoney` gives 0 or nothing for it, the customer sees an error and no plan opens.
  const goOn = (overdraft: PlannedOverdraft) =>
    readMoney(overdraft.ovdLimit) ? openPlan({ header, overdraft, deposits }) : popUp(getText("mes.service_error"));
  // The hidden dialog mode leaves failures to `failed`. For "SAV-0143" it asks the customer first,
  // and on agreement gives that same answer to `goOn`.
  visit.ask(
    "calculateCreateOverDraft",
    { header, listAccountSaving: deposits },
    { dialog: DIALOG_MODE.HIDDEN, done: goOn, failed: continueIfAgreed("SAV-0143", "wl.cancel", goOn) },
  );
}

/** Opens the page with the overdraft that the bank offers. The customer ticks what it is for and agrees to the terms. */
function openPlan({ header, overdraft, deposits }: Omit<OverdraftOrder, "purposes">): void {
  const purposes = toArray(overdraft.loanPurposes);
  const terms = fillHtml(toSafeHtml(getText("b.ovd.dk")), overdraft.ovdAccountNo);
  writeValue(`#${PAGE}_plan`, planSections(overdraft, deposits));
  writeValue(`#${PAGE}_purposeUseLoan`, joinHtml(...purposes.map(purposeRow)));
  writeValue("#detailOverDraft_loanTermNo", terms);
  // Resets the agreement to the terms at each opening, as it belongs to the offer now on the page.
  clearElement("#loan-term-condition");
  // Looked up once the purpose rows are written. Box `i` belongs to `purposes[i]`, so the rows
  // must not be sorted or filtered on their own.
  const boxes = findIn(`#${PAGE}_purposeUseLoan`, "input") as HTMLInputElement[];
  changePage(PAGE);
  bindClick("#detailOverDraft_goto", () => {
    // Reads the boxes at the tap: with the first and third of three ticked, the order gets
    // purposes 0 and 2. Each tap here makes a new order record, so a customer who goes back and
    // changes the purposes confirms a different one.
    const order = { header, overdraft, deposits, purposes: purposes.filter((_, i) => boxes[i]?.checked) };
    // Reports one problem at a time, a missing purpose before the terms.
    const problem =
      order.purposes.length === 0
        ? getText("b.loan.open.choosePurposes")
        : termsProblem("loan-term-condition", getText("bankService.DieuKhoan.DieuKhoanThauChi1"));
    if (problem) popUp(problem);
    else openConfirmation(order);
  });
}

/**
 * Serves the plan and the confirmation. The plan page leaves out `purposes`, as they are not
 * chosen yet, so that fact has no value there.
 */
const planSections = (overdraft: PlannedOverdraft, deposits: Deposit[], purposes?: Purpose[]) =>
  joinHtml(
    depositSection(getText("bankService.loan.open.cackhoantkcamcotitle"), deposits),
    factSection(getText("b.ovd.infoOvd"), [
      [getText("loanInfo.name"), overdraft.ovdOwner],
      [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
      [getText("b.ovd.query.HMTCduoccap2"), amountOrBlank(overdraft.ovdLimit)],
      [getText("b.ovd.info.laisuatThauChi"), overdraft.ovdInterest],
      [getText("b.ovd.info.openDate"), overdraft.ovdStartDate],
      [getText("b.ovd.info.expiredDate"), overdraft.ovdEndDate],
      [getText("b.loan.open.purposeUseLoan"), purposes && purposeNames(purposes)],
    ]),
  );

/**
 * Only the string "1" ticks the box at first. A missing `isCheck` leaves it open.
 */
const purposeRow = ({ name, isCheck }: Purpose) =>
  safe`<li><label><input type="checkbox" ${isCheck === "1" && "checked"}><span>${name}</span></label></li>`;

function openConfirmation(order: OverdraftOrder): void {
  const { overdraft, deposits, purposes } = order;
  const limit = amountSection(getText("b.ovd.query.HMTCduoccap2"), overdraft.ovdLimit);
  openDetailPage(SUMMARY, limit, planSections(overdraft, deposits, purposes));
  // The handler holds on to this one `order`, so repeated taps pass the same record. Copying it
  // here would defeat the protection against ordering twice that `createOverdraft` describes.
  bindClick(`#${SUMMARY}_tiepTuc`, () => createOverdraft(order));
}
