import { serviceReturnFailure } from "../../backend/client.ts";
import { startVisit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { fill, formatted, join, safe } from "../../core/markup.ts";
import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import type { Deposit } from "../../funds/deposits.ts";
import { findIn } from "../../screen/elements.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { iCheckApply } from "../../screen/fields/marks.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { changePageMobile, loadHome } from "../../screen/pages/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { requireLogin } from "../../session/prompt.ts";
import { getText } from "../../texts/texts.ts";
import { depositSection, infoSection, showDetail } from "../creditDetail.ts";
import { lineFacts } from "../overdrafts/lineFacts.ts";
import { type LineOpening, openAdvice } from "./advice.ts";
import { chooseOne, offerDeposits } from "./depositPicker.ts";
import type { LinePurpose, PlannedLine } from "./functions.ts";
import { goOnIfAgreed } from "./goOn.ts";
import { type LineOrder, namesOf, openLine } from "./openLine.ts";
import { isTicked } from "./terms.ts";

const LIST = "createOverDraft";
const PAGE = "openOverDraft";
const SUMMARY = "detailOverDraft";

/** Lets the customer choose the deposits that secure a new line. */
export function startPage(entry: RouteEntry): void {
  if (!requireLogin("OpenOverDraftObj.startPage", [entry])) return;
  const visit = startVisit(LIST);
  const header = { categoryCode: entry.categoryCode ?? "", productCode: "CREATE_OVER_DRAFT", sourceType: "" } as const;
  const opening = { visit, header };
  loadPage("view/bank-service/overdraft/create", () =>
    visit.ask(
      "savQueryListAccountTD",
      { header, requestType: "2" },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done(list) {
          const chosen = offerDeposits(LIST, list, getText("common.PN"));
          bindClick(`#${LIST}_tiepTuc`, () => plan(opening, chosen()));
          bindClick(`#${LIST}_tuvan`, () =>
            openAdvice(opening, toArrayObject(list.coreAccounts), (deposits) => plan(opening, deposits)),
          );
        },
        failed: (answer) => (answer?.resultCode === "SAV-0080" ? loadHome() : serviceReturnFailure(answer ?? {})),
      },
    ),
  );
}

/** Asks what line the bank would open on these deposits. */
function plan({ visit, header }: LineOpening, deposits: Deposit[]): void {
  if (deposits.length === 0) return popUp(chooseOne());
  const goOn = (line: PlannedLine) => showPlan({ header, line, deposits });
  visit.ask(
    "calculateCreateOverDraft",
    { header, listAccountSaving: deposits },
    { dialog: DIALOG_MODE.HIDDEN, done: goOn, failed: goOnIfAgreed("SAV-0143", goOn) },
  );
}

/** The line that the bank would open. The customer says what it is for, and agrees to its terms. */
function showPlan({ header, line, deposits }: Omit<LineOrder, "purposes">): void {
  const purposes = toArrayObject(line.loanPurposes);
  const terms = fill(formatted(getText("b.ovd.dk")), line.ovdAccountNo);
  setValueElement(`#${PAGE}_plan`, planSections(line, deposits));
  setValueElement(`#${PAGE}_purposeUseLoan`, join(...purposes.map(purposeRow)));
  setValueElement("#detailOverDraft_loanTermNo", terms);
  clearElement("#loan-term-condition");
  const boxes = findIn(`#${PAGE}_purposeUseLoan`, "input") as HTMLInputElement[];
  iCheckApply(boxes);
  changePageMobile(PAGE);
  bindClick("#detailOverDraft_goto", () => {
    const order = { header, line, deposits, purposes: purposes.filter((_, i) => boxes[i]?.checked) };
    if (order.purposes.length === 0) popUp(getText("b.loan.open.choosePurposes"));
    else if (!isTicked("loan-term-condition")) popUp(getText("bankService.DieuKhoan.DieuKhoanThauChi1"));
    else showSummary(order);
  });
}

const planSections = (line: PlannedLine, deposits: Deposit[], purposes?: LinePurpose[]) =>
  join(
    depositSection(getText("bankService.loan.open.cackhoantkcamcotitle"), deposits),
    infoSection(getText("b.ovd.infoOvd"), [
      ...lineFacts(line),
      [getText("b.loan.open.purposeUseLoan"), purposes && namesOf(purposes)],
    ]),
  );

const purposeRow = ({ name, isCheck }: LinePurpose) =>
  safe`<li><label><input type="checkbox" ${isCheck === "1" && "checked"}><span>${name}</span></label></li>`;

function showSummary(order: LineOrder): void {
  showDetail(SUMMARY, planSections(order.line, order.deposits, order.purposes));
  bindClick(`#${SUMMARY}_tiepTuc`, () => openLine(order));
}
