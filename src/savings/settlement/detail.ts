import type { Visit } from "../../backend/visit.ts";
import { formatted } from "../../core/markup.ts";
import { followRow, maturityRow, todayRows } from "../../customer/depositRows.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { amountOn, clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { isPageShown } from "../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { depositFacts, interestReceived, isPaidBefore, payoutLabel } from "../deposits/facts.ts";
import { fillDetail } from "../pages.ts";
import { confirmSettlement } from "./confirm.ts";
import { interestOnPart, partProblem } from "./part.ts";
import { payoutNow } from "./payout.ts";

const PAGE = "detailRedeemPage";
const AMOUNT = `#${PAGE}_amount`;

interface Chosen {
  categoryCode: string;
  deposit: Deposit;
  /** Only a part of it is to be settled. */
  isPart: boolean;
}

/** Shows a deposit with what its settlement today would bring. */
export function openSettlement(visit: Visit, { categoryCode, deposit, isPart }: Chosen): void {
  const { source = "", branchCode = "", accountNo: coreAccountNo = "", channel } = deposit;
  const header = { categoryCode, productCode: "SAVINGS_REDEEM", branchCode };
  const ask = { header, source, branchCode, coreAccountNo, overDraftLimit: "0", channel, requestType: "1" };
  visit.ask("savViewSavingDetail", ask, {
    done: ({ coreAccount }) =>
      showSettlement({ categoryCode, deposit: { ...coreAccount, branchCode, accountNo: coreAccountNo }, isPart }),
  });
}

function showSettlement({ categoryCode, deposit, isPart }: Chosen): void {
  if (!isKnown(deposit, isPart))
    return popUp(
      say(
        "Chưa có số liệu tất toán của tài khoản này. Quý khách vui lòng thử lại sau.",
        "What this deposit would bring isn't known at the moment. Please try again later.",
      ),
    );
  const { sum, facts } = depositFacts(deposit);
  fillDetail(PAGE, { sum, facts: [...facts, maturityRow(deposit), followRow(deposit)] });
  setValueElement(`#${PAGE}_early`, factRows(todayRows(deposit)));
  const { interestExpect: interest, totalAmountExpect: payout } = deposit;
  const whole = { interest, payout, paidIn: deposit.tdAmount, called: payoutLabel(deposit.savingsInterestType) };
  showOutcome(deposit, isPart ? {} : whole);
  showIf(`#${PAGE}_part`, isPart);
  if (isPart) askForPart(deposit);

  bindClick(`#${PAGE}_tieptuc`, () => {
    if (!isPart) return confirmSettlement({ categoryCode, deposit, interest, payout });
    const amount = amountOn(AMOUNT);
    const problem = partProblem(amount, deposit);
    if (problem) popUp(problem);
    else confirmSettlement({ categoryCode, deposit, amount, ...broughtBy(amount, deposit) });
  });
  changePage(PAGE);
}

/** Nobody settles a deposit without knowing what it brings. */
function isKnown({ totalAmountExpect, tdAmount, rate, intStartDate, accountingDate }: Deposit, isPart: boolean): boolean {
  const isSaid = !isPart || [rate, intStartDate, accountingDate].every(Boolean);
  return isSaid && [tdAmount, isPart ? tdAmount : totalAmountExpect].every((amount) => readMoney(amount) !== undefined);
}

/** What the settlement brings follows the amount, as long as that can be a part of the deposit. */
function askForPart(deposit: Deposit): void {
  clearElement(AMOUNT);
  setValueElement(`#${PAGE}_step`, formatted(getText("bankService.savings.TermDeposit.inputAmountSettlementVali")));
  setValueElement(findIn(`#${PAGE}_step`, "span"), plainMoney(deposit.flexLimitAmount));
  bindEvent(AMOUNT, "input", () => {
    const amount = amountOn(AMOUNT);
    const isPossible = amount > 0 && amount < (readMoney(deposit.tdAmount) ?? 0);
    showOutcome(deposit, isPossible ? { ...broughtBy(amount, deposit), paidIn: amount } : {});
    // The bar takes room from the page, at whose end the amount is typed
    find(AMOUNT)[0]?.scrollIntoView({ block: "nearest" });
  });
  bindEvent(AMOUNT, "change", () => {
    const problem = amountOn(AMOUNT) && partProblem(amountOn(AMOUNT), deposit);
    // Whoever leaves the page leaves its field, too
    if (problem && isPageShown(PAGE)) popUp(problem);
  });
}

function broughtBy(amount: number, deposit: Deposit) {
  const interest = Math.round(interestOnPart(amount, deposit));
  return { interest, payout: amount + interest };
}

/** What a settlement brings of what was paid in. Nothing as long as it isn't said how much is to be settled. */
interface Settling {
  interest?: unknown;
  payout?: unknown;
  paidIn?: unknown;
  /** The payout of a whole deposit has a name by its method. */
  called?: string;
}

function showOutcome(deposit: Deposit, { interest, payout, paidIn, called }: Settling): void {
  const { savingsInterestType: method, totalRegressAmount } = deposit;
  const isPrepaid = method === "DK";
  const received = interestReceived(deposit);
  const { label, amount, note } = payoutNow(payout, paidIn, deposit);
  const rows: Fact[] = [
    [getText("bankService.savings.TermDeposit.viewinfo.laidutinh"), plainMoney(interest)],
    [
      getText("bankService.savings.TermDeposit.viewinfo.laidanhan"),
      isPaidBefore(method) && readMoney(received) !== 0 && plainMoney(received),
    ],
    [
      getText("bankService.savings.TermDeposit.viewinfo.tonglaithoaichi"),
      isPaidBefore(method) && (isPrepaid || readMoney(totalRegressAmount) !== 0) && plainMoney(totalRegressAmount),
    ],
    [called ?? label, amount],
  ];
  setValueElement(`#${PAGE}_outcome`, factRows(rows));
  showIf(`#${PAGE}_payout`, amount);
  setValueElement(findIn(`#${PAGE}_payout`, "span"), called ?? label);
  setValueElement(findIn(`#${PAGE}_payout`, "b"), amount);
  setValueElement(`#${PAGE}_lost`, note);
  showIf(`#${PAGE}_lost`, amount && note);
}
