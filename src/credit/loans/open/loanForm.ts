import { failureText } from "../../../backend/failures.ts";
import { startVisit, type Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { join, type Safe, safe, toSafeHtml } from "../../../core/markup.ts";
import type { Service } from "../../../core/service.ts";
import { format, toArrayObject } from "../../../core/values.ts";
import { askCustomerFile } from "../../../customer/file.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { find, findIn } from "../../../screen/elements.ts";
import { amountOrBlank } from "../../../screen/facts.ts";
import { isTicked } from "../../../screen/fields/checkBoxes.ts";
import { clearElement, readAmountField, readFieldForBank, setValueElement } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { emptyRow, loadingRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { loadPage } from "../../../screen/pages/loader.ts";
import { isPageShown } from "../../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../../screen/taps/taps.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import { dayPassedText, isPastDay } from "../../pastDay.ts";
import { ADVICE, askLoanAdvice } from "./advice.ts";
import type { LoanHeader, Pledge } from "./functions.ts";
import { openPledgeDetails, pledgeHeadRow } from "./pledge.ts";
import {
  findWantedLoanProblem,
  type LendingOffer,
  problemText,
  sortByEarliestEnd,
  totalLoanLimit,
  type WantedLoan,
} from "./wantedLoan.ts";

const PAGE = "openLoanPage";
const AMOUNT = `#${PAGE}_amount`;
const LIST = `#${PAGE}_listSaving`;

/** The form on which the customer enters the amount and repayment date of a new loan and ticks the deposits that secure it. */
interface LoanForm extends LendingOffer, Pick<WantedLoan, "chosen"> {
  visit: Visit;
  header: LoanHeader;
  /** The largest number of deposits that can secure one loan. */
  atMost: number;
  /** True if the customer typed the amount. Otherwise it follows from the ticked deposits. */
  isTyped: boolean;
}

/** Opens the form for a new loan that is secured by the customer's deposits. */
export function openLoanForm(service: Service): void {
  const header = { categoryCode: service.categoryCode ?? "", productCode: "WITHDRAWAL_LOAN" } as const;
  const visit = startVisit(PAGE);
  loadPage("view/bank-service/Loan/create", () =>
    // A customer without a file sees an empty list of deposits
    askCustomerFile(visit, { header }, () =>
      showLoanForm({ visit, header, pledges: [], chosen: [], atMost: Number.POSITIVE_INFINITY, isTyped: false }),
    ),
  );
}

function showLoanForm(form: LoanForm): void {
  setValueElement(`#${PAGE}_owner`, user().customer.customerName);
  for (const field of ["amount", "datePay"]) clearElement(`#${PAGE}_${field}`);
  changePage(PAGE);
  showWantedAmount();
  bindEvent(find(AMOUNT), "input", () => {
    form.isTyped = readAmountField(AMOUNT) > 0;
    showWantedAmount();
  });
  // Leaving the page also fires this event, and there is nothing to check then
  bindEvent(find(AMOUNT), "change", () => isPageShown(PAGE) && checkAmount(form));
  bindEvent(find(`#${PAGE}_datePay`), "change", () => askAdviceIfComplete(form));
  bindClick(`#${PAGE}_tieptuc`, () => continueWithWantedLoan(form));
  loadPledges(form);
}

function loadPledges(form: LoanForm): void {
  const { visit, header } = form;
  setValueElement(LIST, loadingRow);
  showTotalLimit(undefined);
  visit.load(
    "loanGetInfoCreateLoan",
    { header, loanAmount: "", loanExpectedDate: "", loanAccounts: [] },
    {
      signed: [],
      dialog: DIALOG_MODE.HIDDEN,
      done({ loanAccount, limitRecordLoan, totalLoanAmount }) {
        form.pledges = sortByEarliestEnd(toArrayObject(loanAccount));
        form.atMost = Number(limitRecordLoan) || Number.POSITIVE_INFINITY;
        form.most = readMoney(totalLoanAmount);
        showTotalLimit(totalLoanAmount);
        showPledges(form);
      },
      failed: (answer, problem) => setValueElement(LIST, emptyRow(toSafeHtml(failureText(answer, problem)))),
    },
  );
}

function showPledges(form: LoanForm): void {
  const { pledges } = form;
  const none = say("Quý khách không có sổ tiết kiệm phù hợp để mở khoản vay", "You have no deposit that you can borrow on");
  setValueElement(LIST, pledges.length > 0 ? join(pledgeHeadRow(), ...pledges.map(pledgeRow)) : emptyRow(none));
  bindEvent(pledgeCheckboxes(), "change", (box) => changeChosen(form, box));
  bindClick(findIn(PAGE, ".list .link"), (link) => {
    const pledge = pledges[findIn(PAGE, ".list .link").indexOf(link)];
    if (pledge) openPledgeDetails(pledge);
  });
}

function pledgeRow({ savingsAccountNo, savingsEndDate, savingsRate, loanExpectedLimit }: Pledge): Safe {
  return safe`<li class="row"><label><input type="checkbox"><span>${savingsAccountNo}<span class="hint">${savingsEndDate || "-"}</span></span></label>
    <div><button type="button" class="link number align-right">${amountOrBlank(loanExpectedLimit)}<span class="hint">${savingsRate || "-"}</span></button></div></li>`;
}

/** Updates the chosen deposits after a tick. Unless the customer has typed an amount, it becomes the most that they can secure. */
function changeChosen(form: LoanForm, box: HTMLElement): void {
  const { visit, pledges, atMost, isTyped } = form;
  const pledge = pledges[pledgeCheckboxes().indexOf(box)];
  const others = form.chosen.filter((chosen) => chosen !== pledge);
  visit.forget(ADVICE);
  if (isTicked(box) && others.length >= atMost) {
    clearElement(box);
    popUp(format(getText("b.loan.open.maxSavings"), atMost));
  }
  form.chosen = pledge && isTicked(box) ? [...others, pledge] : others;
  if (!isTyped) setValueElement(AMOUNT, totalLoanLimit(form.chosen));
  showWantedAmount();
}

function continueWithWantedLoan(form: LoanForm): void {
  const wanted = readWantedLoan(form);
  const problem = findWantedLoanProblem(wanted, form);
  if (problem === "b.loan.open.maxDate") clearElement(`#${PAGE}_datePay`);
  if (problem) popUp(problemText(problem));
  else askLoanAdvice(form, wanted);
}

/** Runs when the customer has changed the amount and left its field: tells them if it is too high, else may ask the bank for advice. */
function checkAmount(form: LoanForm): void {
  const { chosen, most = Number.POSITIVE_INFINITY } = form;
  if (chosen.length === 0 && readAmountField(AMOUNT) > most) popUp(getText("b.loan.open.validateAmount1"));
  else askAdviceIfComplete(form);
}

/** Asks the bank for advice as soon as amount and date are entered, unless the customer has ticked deposits themselves. */
function askAdviceIfComplete(form: LoanForm): void {
  const wanted = readWantedLoan(form);
  if (wanted.chosen.length > 0 || !wanted.amount || !wanted.date) return;
  if (isPastDay(wanted.date)) popUp(dayPassedText());
  else askLoanAdvice(form, wanted);
}

/** Shows the amount to borrow beside the button. */
const showWantedAmount = () => setValueElement(`#${PAGE}_wanted`, amountOrBlank(readAmountField(AMOUNT)));

/** Shows the most that can be borrowed on all deposits together. */
const showTotalLimit = (amount: unknown) => setValueElement(`#${PAGE}_totalSavingAmount`, amountOrBlank(amount));

const pledgeCheckboxes = () => findIn(PAGE, "input[type=checkbox]");

const readWantedLoan = ({ chosen }: LoanForm): WantedLoan => ({
  amount: readAmountField(AMOUNT),
  date: readFieldForBank(`#${PAGE}_datePay`),
  chosen,
});
