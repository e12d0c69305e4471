import { failureText } from "../../../backend/failures.ts";
import { startVisit, type Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { formatted, join, type Safe, safe } from "../../../core/markup.ts";
import type { RouteEntry } from "../../../core/service.ts";
import { format, toArrayObject } from "../../../core/values.ts";
import { askCustomerFile } from "../../../customer/file.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { find, findIn } from "../../../screen/elements.ts";
import { amountIn } from "../../../screen/facts.ts";
import { amountOn, clearElement, setValueElement, textOn } from "../../../screen/fields/fields.ts";
import { isTicked } from "../../../screen/fields/marks.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { emptyRow, loadingRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { loadPage } from "../../../screen/pages/loader.ts";
import { isPageShown } from "../../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../../screen/taps/taps.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import { dayHasPassed, hasPassed } from "../../dueDay.ts";
import { ADVICE, askAdvice } from "./advice.ts";
import type { LoanHeader, Pledge } from "./functions.ts";
import { pledgeHeads, showPledge } from "./pledge.ts";
import { earliestFirst, type Offer, problemWithWish, sayProblem, sumOf, type Wish } from "./wish.ts";

const PAGE = "openLoanPage";
const AMOUNT = `#${PAGE}_amount`;
const LIST = `#${PAGE}_listSaving`;

/** One visit of the page on which a customer says what they want to borrow, and on which deposits. */
interface Opening extends Offer, Pick<Wish, "chosen"> {
  visit: Visit;
  header: LoanHeader;
  /** So many deposits can secure one loan. */
  atMost: number;
  /** The amount is the customer's own, and not the sum of the deposits that they have ticked. */
  isTyped: boolean;
}

export function openLoanWish(entry: RouteEntry): void {
  const header = { categoryCode: entry.categoryCode ?? "", productCode: "WITHDRAWAL_LOAN" } as const;
  const visit = startVisit(PAGE);
  loadPage("view/bank-service/Loan/create", () =>
    // Whoever has no file yet sees that there is nothing to borrow on
    askCustomerFile(visit, { header }, () =>
      showWish({ visit, header, pledges: [], chosen: [], atMost: Number.POSITIVE_INFINITY, isTyped: false }),
    ),
  );
}

function showWish(opening: Opening): void {
  setValueElement(`#${PAGE}_owner`, user().customer.customerName);
  for (const field of ["amount", "datePay"]) clearElement(`#${PAGE}_${field}`);
  changePage(PAGE);
  showWanted();
  bindEvent(find(AMOUNT), "input", () => {
    opening.isTyped = amountOn(AMOUNT) > 0;
    showWanted();
  });
  // Whoever leaves the page leaves its field, too
  bindEvent(find(AMOUNT), "change", () => isPageShown(PAGE) && checkAmount(opening));
  bindEvent(find(`#${PAGE}_datePay`), "change", () => adviseEarly(opening));
  bindClick(`#${PAGE}_tieptuc`, () => goOn(opening));
  askPledges(opening);
}

function askPledges(opening: Opening): void {
  const { visit, header } = opening;
  setValueElement(LIST, loadingRow);
  showMost(undefined);
  visit.load(
    "loanGetInfoCreateLoan",
    { header, loanAmount: "", loanExpectedDate: "", loanAccounts: [] },
    {
      signed: [],
      dialog: DIALOG_MODE.HIDDEN,
      done({ loanAccount, limitRecordLoan, totalLoanAmount }) {
        opening.pledges = earliestFirst(toArrayObject(loanAccount));
        opening.atMost = Number(limitRecordLoan) || Number.POSITIVE_INFINITY;
        opening.most = readMoney(totalLoanAmount);
        showMost(totalLoanAmount);
        showPledges(opening);
      },
      failed: (answer, problem) => setValueElement(LIST, emptyRow(formatted(failureText(answer, problem)))),
    },
  );
}

function showPledges(opening: Opening): void {
  const { pledges } = opening;
  const none = say("Quý khách không có sổ tiết kiệm phù hợp để mở khoản vay", "You have no deposit that you can borrow on");
  setValueElement(LIST, pledges.length > 0 ? join(pledgeHeads(), ...pledges.map(pledgeRow)) : emptyRow(none));
  bindEvent(boxes(), "change", (box) => choose(opening, box));
  bindClick(findIn(PAGE, ".list .link"), (link) => {
    const pledge = pledges[findIn(PAGE, ".list .link").indexOf(link)];
    if (pledge) showPledge(pledge);
  });
}

function pledgeRow({ savingsAccountNo, savingsEndDate, savingsRate, loanExpectedLimit }: Pledge): Safe {
  return safe`<li class="row"><label><input type="checkbox"><span>${savingsAccountNo}<span class="hint">${savingsEndDate || "-"}</span></span></label>
    <div><button type="button" class="link number align-right">${amountIn(loanExpectedLimit)}<span class="hint">${savingsRate || "-"}</span></button></div></li>`;
}

/** Until the customer types an amount, it is what the ticked deposits bear. */
function choose(opening: Opening, box: HTMLElement): void {
  const { visit, pledges, atMost, isTyped } = opening;
  const pledge = pledges[boxes().indexOf(box)];
  const others = opening.chosen.filter((chosen) => chosen !== pledge);
  visit.forget(ADVICE);
  if (isTicked(box) && others.length >= atMost) {
    clearElement(box);
    popUp(format(getText("b.loan.open.maxSavings"), atMost));
  }
  opening.chosen = pledge && isTicked(box) ? [...others, pledge] : others;
  if (!isTyped) setValueElement(AMOUNT, sumOf(opening.chosen));
  showWanted();
}

function goOn(opening: Opening): void {
  const wish = wishOn(opening);
  const problem = problemWithWish(wish, opening);
  if (problem === "b.loan.open.maxDate") clearElement(`#${PAGE}_datePay`);
  if (problem) popUp(sayProblem(problem));
  else askAdvice(opening, wish);
}

/** The customer has left the field of the amount. */
function checkAmount(opening: Opening): void {
  const { chosen, most = Number.POSITIVE_INFINITY } = opening;
  if (chosen.length === 0 && amountOn(AMOUNT) > most) popUp(getText("b.loan.open.validateAmount1"));
  else adviseEarly(opening);
}

/** An amount and a day are all that the bank needs to advise: it is asked as soon as both are there. */
function adviseEarly(opening: Opening): void {
  const wish = wishOn(opening);
  if (wish.chosen.length > 0 || !wish.amount || !wish.date) return;
  if (hasPassed(wish.date)) popUp(dayHasPassed());
  else askAdvice(opening, wish);
}

/** What the customer borrows, beside the button. */
const showWanted = () => setValueElement(`#${PAGE}_wanted`, amountIn(amountOn(AMOUNT)));

/** What all deposits together bear. */
const showMost = (amount: unknown) => setValueElement(`#${PAGE}_totalSavingAmount`, amountIn(amount));

const boxes = () => findIn(PAGE, "input[type=checkbox]");

const wishOn = ({ chosen }: Opening): Wish => ({
  amount: amountOn(AMOUNT),
  date: textOn(`#${PAGE}_datePay`),
  chosen,
});
