import { failureText } from "../../../backend/failures.ts";
import { startVisit, type Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { joinHtml, type SafeHtml, safe, toSafeHtml } from "../../../core/markup.ts";
import type { Service } from "../../../core/service.ts";
import { format, toArray } from "../../../core/values.ts";
import { fetchCustomerFile } from "../../../customer/customerFile.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { find, findIn } from "../../../screen/elements.ts";
import { amountOrBlank } from "../../../screen/facts.ts";
import { isTicked } from "../../../screen/fields/checkBoxes.ts";
import { clearElement, readAmountField, readFieldForBank, writeValue } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { emptyRow, loadingRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { loadView } from "../../../screen/pages/loader.ts";
import { isPageShown } from "../../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../../screen/taps/taps.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import { dayPassedText, isPastDay } from "../../pastDay.ts";
import { ADVICE, fetchAdviceAndOpenProposal } from "./advice.ts";
import type { LoanHeader, Pledge } from "./functions.ts";
import { openPledgeDetails, pledgeHeadRow } from "./pledge.ts";
import { loanProblem, type Offer, problemText, sortByEarliestEnd, totalLoanLimit, type WantedLoan } from "./wantedLoan.ts";

const PAGE = "openLoanPage";
const AMOUNT = `#${PAGE}_amount`;
const LIST = `#${PAGE}_listSaving`;

/** The form on which the customer enters the amount and repayment date of a new loan and ticks the deposits that secure it. */
interface LoanForm extends Offer, Pick<WantedLoan, "chosen"> {
  visit: Visit;
  header: LoanHeader;
  maxDeposits: number;
  /** True if the customer typed the amount. Otherwise it follows from the ticked deposits. */
  isAmountTyped: boolean;
}

/** Opens the form for a new loan that is secured by the customer's deposits. */
export function openLoanForm(service: Service): void {
  const header = { categoryCode: service.categoryCode ?? "", productCode: "WITHDRAWAL_LOAN" } as const;
  const visit = startVisit(PAGE);
  loadView("view/bank-service/Loan/create", () =>
    // Also shown without a customer file, with an empty list of deposits
    fetchCustomerFile(visit, { header }, () =>
      showLoanForm({ visit, header, pledges: [], chosen: [], maxDeposits: Number.POSITIVE_INFINITY, isAmountTyped: false }),
    ),
  );
}

function showLoanForm(form: LoanForm): void {
  writeValue(`#${PAGE}_owner`, user().customer.customerName);
  for (const field of ["amount", "datePay"]) clearElement(`#${PAGE}_${field}`);
  changePage(PAGE);
  showWantedAmount();
  bindEvent(find(AMOUNT), "input", () => {
    form.isAmountTyped = readAmountField(AMOUNT) > 0;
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
  writeValue(LIST, loadingRow);
  showTotalLimit(undefined);
  visit.load(
    "loanGetInfoCreateLoan",
    { header, loanAmount: "", loanExpectedDate: "", loanAccounts: [] },
    {
      signed: [],
      dialog: DIALOG_MODE.HIDDEN,
      done({ loanAccount, limitRecordLoan, totalLoanAmount }) {
        form.pledges = sortByEarliestEnd(toArray(loanAccount));
        form.maxDeposits = Number(limitRecordLoan) || Number.POSITIVE_INFINITY;
        form.maxAmount = readMoney(totalLoanAmount);
        showTotalLimit(totalLoanAmount);
        showPledges(form);
      },
      failed: (answer, problem) => writeValue(LIST, emptyRow(toSafeHtml(failureText(answer, problem)))),
    },
  );
}

function showPledges(form: LoanForm): void {
  const { pledges } = form;
  const none = say("Quý khách không có sổ tiết kiệm phù hợp để mở khoản vay", "You have no deposit that you can borrow on");
  writeValue(LIST, pledges.length > 0 ? joinHtml(pledgeHeadRow(), ...pledges.map(pledgeRow)) : emptyRow(none));
  bindEvent(pledgeCheckboxes(), "change", (box) => changeChosen(form, box));
  bindClick(findIn(PAGE, ".list .link"), (link) => {
    const pledge = pledges[findIn(PAGE, ".list .link").indexOf(link)];
    if (pledge) openPledgeDetails(pledge);
  });
}

function pledgeRow({ savingsAccountNo, savingsEndDate, savingsRate, loanExpectedLimit }: Pledge): SafeHtml {
  return safe`<li class="row"><label><input type="checkbox"><span>${savingsAccountNo}<span class="hint">${savingsEndDate || "-"}</span></span></label>
    <div><button type="button" class="link number align-right">${amountOrBlank(loanExpectedLimit)}<span class="hint">${savingsRate || "-"}</span></button></div></li>`;
}

/** Updates the chosen deposits after a tick. Unless the customer typed the amount, fills in the most that these deposits can secure. */
function changeChosen(form: LoanForm, box: HTMLElement): void {
  const { visit, pledges, maxDeposits, isAmountTyped } = form;
  const pledge = pledges[pledgeCheckboxes().indexOf(box)];
  const others = form.chosen.filter((chosen) => chosen !== pledge);
  visit.dropAnswer(ADVICE);
  if (isTicked(box) && others.length >= maxDeposits) {
    clearElement(box);
    popUp(format(getText("b.loan.open.maxSavings"), maxDeposits));
  }
  form.chosen = pledge && isTicked(box) ? [...others, pledge] : others;
  if (!isAmountTyped) writeValue(AMOUNT, totalLoanLimit(form.chosen));
  showWantedAmount();
}

function continueWithWantedLoan(form: LoanForm): void {
  const wanted = readWantedLoan(form);
  const problem = loanProblem(wanted, form);
  if (problem === "b.loan.open.maxDate") clearElement(`#${PAGE}_datePay`);
  if (problem) popUp(problemText(problem));
  else fetchAdviceAndOpenProposal(form, wanted);
}

/** Tells the customer if the amount is too high, or asks for advice if the date is entered too. Does nothing if a deposit is ticked. */
function checkAmount(form: LoanForm): void {
  const { chosen, maxAmount = Number.POSITIVE_INFINITY } = form;
  if (chosen.length === 0 && readAmountField(AMOUNT) > maxAmount) popUp(getText("b.loan.open.validateAmount1"));
  else askAdviceIfComplete(form);
}

/** Asks the bank for advice if amount and date are entered and no deposit is ticked. */
function askAdviceIfComplete(form: LoanForm): void {
  const wanted = readWantedLoan(form);
  if (wanted.chosen.length > 0 || !wanted.amount || !wanted.repaymentDate) return;
  if (isPastDay(wanted.repaymentDate)) popUp(dayPassedText());
  else fetchAdviceAndOpenProposal(form, wanted);
}

/** Shows the amount to borrow beside the button. */
const showWantedAmount = () => writeValue(`#${PAGE}_wanted`, amountOrBlank(readAmountField(AMOUNT)));

/** Shows the most that can be borrowed on all deposits together. */
const showTotalLimit = (amount: unknown) => writeValue(`#${PAGE}_totalSavingAmount`, amountOrBlank(amount));

const pledgeCheckboxes = () => findIn(PAGE, "input[type=checkbox]");

const readWantedLoan = ({ chosen }: LoanForm): WantedLoan => ({
  amount: readAmountField(AMOUNT),
  repaymentDate: readFieldForBank(`#${PAGE}_datePay`),
  chosen,
});
