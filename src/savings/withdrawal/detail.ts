import type { Visit } from "../../backend/visit.ts";
import { toSafeHtml } from "../../core/markup.ts";
import { earlyWithdrawalFacts, followFact, maturityFact } from "../../customer/depositFacts.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { clearElement, readAmountField, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { isPageShown } from "../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { existingDepositSummary, interestReceived, isPaidBeforeEnd, payoutLabel } from "../deposits/facts.ts";
import { fillDepositPage } from "../pages.ts";
import { openWithdrawalConfirmation } from "./confirm.ts";
import { interestOnPart, partialAmountProblem } from "./part.ts";
import { expectedPayout } from "./payout.ts";

const PAGE = "detailRedeemPage";
const AMOUNT = `#${PAGE}_amount`;

interface WithdrawalChoice {
  categoryCode: string;
  deposit: Deposit;
  isPart: boolean;
}

/**
 * Asks the bank for a deposit and opens its page, on which the customer starts an early withdrawal. With `isPart`, they enter how much. If
 * the payout can't be known, shows a message instead. Load the view "redeem-savings" first.
 */
export function openWithdrawalPage(visit: Visit, { categoryCode, deposit, isPart }: WithdrawalChoice): void {
  const { source = "", branchCode = "", accountNo: coreAccountNo = "", channel } = deposit;
  const header = { categoryCode, productCode: "SAVINGS_REDEEM", branchCode };
  const request = { header, source, branchCode, coreAccountNo, overDraftLimit: "0", channel, requestType: "1" };
  visit.ask("savViewSavingDetail", request, {
    done: ({ coreAccount }) =>
      openDepositPage({ categoryCode, deposit: { ...coreAccount, branchCode, accountNo: coreAccountNo }, isPart }),
  });
}

function openDepositPage({ categoryCode, deposit, isPart }: WithdrawalChoice): void {
  if (!hasKnownOutcome(deposit, isPart))
    return popUp(
      say(
        "Chưa có số liệu tất toán của tài khoản này. Quý khách vui lòng thử lại sau.",
        "What this deposit would bring isn't known at the moment. Please try again later.",
      ),
    );
  const { sum, facts } = existingDepositSummary(deposit);
  fillDepositPage(PAGE, { sum, facts: [...facts, maturityFact(deposit), followFact(deposit)] });
  writeValue(`#${PAGE}_early`, factRows(earlyWithdrawalFacts(deposit)));
  const { interestExpect: interest, totalAmountExpect: payout } = deposit;
  const whole = { interest, payout, principal: deposit.tdAmount, wholeLabel: payoutLabel(deposit.savingsInterestType) };
  showOutcome(deposit, isPart ? {} : whole);
  showIf(`#${PAGE}_part`, isPart);
  if (isPart) bindPartAmount(deposit);

  bindClick(`#${PAGE}_tieptuc`, () => {
    if (!isPart) return openWithdrawalConfirmation({ categoryCode, deposit, interest, payout });
    const amount = readAmountField(AMOUNT);
    const problem = partialAmountProblem(amount, deposit);
    if (problem) popUp(problem);
    else openWithdrawalConfirmation({ categoryCode, deposit, amount, ...outcomeOfPart(amount, deposit) });
  });
  changePage(PAGE);
}

/** True if the bank has sent all figures that the outcome needs. Without them the customer can't withdraw. */
function hasKnownOutcome({ totalAmountExpect, tdAmount, rate, intStartDate, accountingDate }: Deposit, isPart: boolean): boolean {
  const isInterestKnown = !isPart || [rate, intStartDate, accountingDate].every(Boolean);
  return isInterestKnown && [tdAmount, isPart ? tdAmount : totalAmountExpect].every((amount) => readMoney(amount) !== undefined);
}

/** Binds the field for the amount of a partial withdrawal, and shows the outcome while the customer types. */
function bindPartAmount(deposit: Deposit): void {
  clearElement(AMOUNT);
  writeValue(`#${PAGE}_step`, toSafeHtml(getText("bankService.savings.TermDeposit.inputAmountSettlementVali")));
  writeValue(findIn(`#${PAGE}_step`, "span"), formatAmount(deposit.flexLimitAmount));
  bindEvent(AMOUNT, "input", () => {
    const amount = readAmountField(AMOUNT);
    const isPossible = amount > 0 && amount < (readMoney(deposit.tdAmount) ?? 0);
    showOutcome(deposit, isPossible ? { ...outcomeOfPart(amount, deposit), principal: amount } : {});
    // The bar with the payout would cover the field at the end of the page
    find(AMOUNT)[0]?.scrollIntoView({ block: "nearest" });
  });
  bindEvent(AMOUNT, "change", () => {
    const problem = readAmountField(AMOUNT) && partialAmountProblem(readAmountField(AMOUNT), deposit);
    // The field also changes when the customer leaves the page
    if (problem && isPageShown(PAGE)) popUp(problem);
  });
}

function outcomeOfPart(amount: number, deposit: Deposit) {
  const interest = Math.round(interestOnPart(amount, deposit));
  return { interest, payout: amount + interest };
}

/** What an early withdrawal would pay out. For a part of a deposit, empty until the customer has typed a possible amount. */
interface Outcome {
  interest?: unknown;
  payout?: unknown;
  principal?: unknown;
  /** Label for the payout of a whole deposit, which depends on when its interest is paid. */
  wholeLabel?: string;
}

function showOutcome(deposit: Deposit, { interest, payout, principal, wholeLabel }: Outcome): void {
  const { savingsInterestType: interestPayment, totalRegressAmount } = deposit;
  const isPrepaid = interestPayment === "DK";
  const received = interestReceived(deposit);
  const { label, amount, note } = expectedPayout(payout, principal, deposit);
  const facts: Fact[] = [
    [getText("bankService.savings.TermDeposit.viewinfo.laidutinh"), formatAmount(interest)],
    [
      getText("bankService.savings.TermDeposit.viewinfo.laidanhan"),
      isPaidBeforeEnd(interestPayment) && readMoney(received) !== 0 && formatAmount(received),
    ],
    [
      getText("bankService.savings.TermDeposit.viewinfo.tonglaithoaichi"),
      isPaidBeforeEnd(interestPayment) && (isPrepaid || readMoney(totalRegressAmount) !== 0) && formatAmount(totalRegressAmount),
    ],
    [wholeLabel ?? label, amount],
  ];
  writeValue(`#${PAGE}_outcome`, factRows(facts));
  showIf(`#${PAGE}_payout`, amount);
  writeValue(findIn(`#${PAGE}_payout`, "span"), wholeLabel ?? label);
  writeValue(findIn(`#${PAGE}_payout`, "b"), amount);
  writeValue(`#${PAGE}_lost`, note);
  showIf(`#${PAGE}_lost`, amount && note);
}
