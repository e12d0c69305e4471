import { showFailure } from "../../../backend/failures.ts";
import { startVisit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { fill, join, safe, toSafeHtml } from "../../../core/markup.ts";
import type { Service } from "../../../core/service.ts";
import { toArrayObject } from "../../../core/values.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { findIn } from "../../../screen/elements.ts";
import { amountOrBlank, factSection } from "../../../screen/facts.ts";
import { findTermsProblem } from "../../../screen/fields/checkBoxes.ts";
import { clearElement, setValueElement } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { loadHome } from "../../../screen/pages/home.ts";
import { loadPage } from "../../../screen/pages/loader.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText } from "../../../texts/texts.ts";
import { amountSection, depositSection, openDetailPage } from "../../creditDetail.ts";
import { type OverdraftOpening, openOverdraftAdvice } from "./advice.ts";
import { continueIfAgreed } from "./continueIfAgreed.ts";
import { noDepositChosenText, openDepositPicker } from "./depositPicker.ts";
import { heldAtFirst, type PlannedOverdraft, type Purpose } from "./functions.ts";
import { type OverdraftOrder, orderOverdraft, purposeNames } from "./orderOverdraft.ts";

const LIST = "createOverDraft";
const PAGE = "openOverDraft";
const SUMMARY = "detailOverDraft";

/** Opens the page on which the customer chooses the deposits that secure a new overdraft. */
export function openNewOverdraft(service: Service): void {
  const visit = startVisit(LIST);
  const codes = { categoryCode: service.categoryCode ?? "", productCode: "CREATE_OVER_DRAFT" } as const;
  const header = { ...codes, sourceType: "" } as const;
  const opening = { visit, header, title: service.title || service.categoryName || "" };
  loadPage("view/bank-service/overdraft/create", () =>
    visit.ask(
      "savQueryListAccountTD",
      { header, ...codes, requestType: "2", ...heldAtFirst(opening.title) },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done(list) {
          const chosen = openDepositPicker(LIST, list, { group: getText("common.PN") });
          bindClick(`#${LIST}_tiepTuc`, () => askPlan(opening, chosen()));
          bindClick(`#${LIST}_tuvan`, () => openOverdraftAdvice(opening, list, (deposits) => askPlan(opening, deposits)));
        },
        failed: (answer, problem) => (answer?.resultCode === "SAV-0080" ? loadHome() : showFailure(answer, problem)),
      },
    ),
  );
}

/** Asks the bank what overdraft it would open on these deposits, and shows it. */
function askPlan({ visit, header }: OverdraftOpening, deposits: Deposit[]): void {
  if (deposits.length === 0) return popUp(noDepositChosenText());
  const goOn = (overdraft: PlannedOverdraft) =>
    readMoney(overdraft.ovdLimit) ? openPlan({ header, overdraft, deposits }) : popUp(getText("mes.service_error"));
  visit.ask(
    "calculateCreateOverDraft",
    { header, listAccountSaving: deposits },
    { dialog: DIALOG_MODE.HIDDEN, done: goOn, failed: continueIfAgreed("SAV-0143", "wl.cancel", goOn) },
  );
}

/** Opens the page with the overdraft that the bank would open. The customer ticks what it is for and agrees to the terms. */
function openPlan({ header, overdraft, deposits }: Omit<OverdraftOrder, "purposes">): void {
  const purposes = toArrayObject(overdraft.loanPurposes);
  const terms = fill(toSafeHtml(getText("b.ovd.dk")), overdraft.ovdAccountNo);
  setValueElement(`#${PAGE}_plan`, planSections(overdraft, deposits));
  setValueElement(`#${PAGE}_purposeUseLoan`, join(...purposes.map(purposeRow)));
  setValueElement("#detailOverDraft_loanTermNo", terms);
  clearElement("#loan-term-condition");
  const boxes = findIn(`#${PAGE}_purposeUseLoan`, "input") as HTMLInputElement[];
  changePage(PAGE);
  bindClick("#detailOverDraft_goto", () => {
    const order = { header, overdraft, deposits, purposes: purposes.filter((_, i) => boxes[i]?.checked) };
    const problem =
      order.purposes.length === 0
        ? getText("b.loan.open.choosePurposes")
        : findTermsProblem("loan-term-condition", getText("bankService.DieuKhoan.DieuKhoanThauChi1"));
    if (problem) popUp(problem);
    else openConfirmation(order);
  });
}

const planSections = (overdraft: PlannedOverdraft, deposits: Deposit[], purposes?: Purpose[]) =>
  join(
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

const purposeRow = ({ name, isCheck }: Purpose) =>
  safe`<li><label><input type="checkbox" ${isCheck === "1" && "checked"}><span>${name}</span></label></li>`;

function openConfirmation(order: OverdraftOrder): void {
  const { overdraft, deposits, purposes } = order;
  const limit = amountSection(getText("b.ovd.query.HMTCduoccap2"), overdraft.ovdLimit);
  openDetailPage(SUMMARY, limit, planSections(overdraft, deposits, purposes));
  bindClick(`#${SUMMARY}_tiepTuc`, () => orderOverdraft(order));
}
