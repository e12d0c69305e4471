import { formatDatePicker } from "../../../src/core/dates.ts";
import type { OpenedLoan, Pledge, Purpose } from "../../../src/credit/loans/open/functions.ts";
import { checkFields, isSameRecord, isSource, parseAmount, parseDay } from "../checks.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { payIn } from "../funds.ts";
import { findDeposit } from "../savings/depositRecords.ts";
import { type Deposit, maturityOf } from "../savings/deposits.ts";
import { dayFromToday, sum } from "../savings/interest.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { type Fund, perCustomer } from "../store.ts";
import { commit, initiate } from "../transactions.ts";
import { availableLoanOn, loanRateOn, maxLoanOn, nextLoanNumbers, openLoan, securitiesOf } from "./loans.ts";

/** How many deposits can secure one loan. */
const MOST_DEPOSITS = 3;
/** The bank account must hold this much for the interest. */
const LEAST_BALANCE = 100_000;

/** Returns the loan plans that a customer was offered. `hasDay` is true if they chose a day for the repayment. */
const advisedPlansOf = perCustomer<{ pledges: Pledge[]; hasDay: boolean }[]>(() => []);

/** The bank's functions for new loans on deposits. */
export const lending: Handlers<
  "loanGetInfoCreateLoan" | "loanAdvisoryLoan" | "loanInitCreateLoanAccount" | "loanCreateLoanAccount"
> = {
  loanGetInfoCreateLoan(_, desk) {
    desk.checkSignature();
    const securities = securitiesOf(desk.store);
    return {
      loanAccount: securities.map(pledgeOf),
      limitRecordLoan: MOST_DEPOSITS,
      totalLoanAmount: sum(securities.map(availableLoanOn)),
    };
  },

  loanAdvisoryLoan({ loanAmount, loanExpectedDate, loanAccounts, advType }, desk) {
    desk.checkSignature(advType, loanExpectedDate, loanAmount, ...loanAccounts.flatMap(numbersOf));
    checkBalance(desk);
    const amount = parseAmount(loanAmount);
    const repayOn = loanExpectedDate ? parseDay(loanExpectedDate) : undefined;
    checkFields(desk, { loanAmount: amount, loanExpectedDate: !repayOn || repayOn >= dayFromToday() });
    const offered = loanAccounts.length > 0 ? findChosen(loanAccounts, desk) : cheapestUntil(desk, repayOn);
    const shares = splitLoan(amount, offered);
    if (!shares || !offered.every((deposit) => lastsUntil(deposit, repayOn))) {
      const text = desk.say("Không có phương án vay phù hợp.", "There is no way to lend this on your deposits.");
      throw new Refusal("SAV-0143", text);
    }
    const pledges = shares.map(({ deposit, amount }, i) => ({
      ...pledgeOf(deposit),
      ...nextLoanNumbers(desk.store, i),
      loanAmount: amount,
      expectedEndDate: formatDatePicker(repayOn ?? maturityOf(deposit)),
    }));
    advisedPlansOf(desk.store).push({ pledges, hasDay: repayOn !== undefined });
    return { loanAccount: pledges, totalLoanAmount: loanAmount, loanPurposes: purposes(desk) };
  },

  loanInitCreateLoanAccount({ loanAccounts, loanPurposes, creditSourceId, debitSourceId }, desk) {
    desk.checkSignature(...loanAccounts.flatMap(numbersOf), creditSourceId, debitSourceId);
    checkBalance(desk);
    const payout = findAccount(desk, creditSourceId);
    if (debitSourceId !== null) findAccount(desk, debitSourceId);
    checkFields(desk, {
      creditSourceId: isSource(desk, payout.number),
      // Only a plan with a day for the repayment has an account to repay from
      loanAccounts: advisedPlansOf(desk.store).some(
        ({ pledges, hasDay }) => hasDay === (debitSourceId !== null) && isSamePlan(loanAccounts, pledges),
      ),
      loanPurposes: loanPurposes.every((picked) =>
        purposes(desk).some((purpose) => isSameRecord(picked, purpose, "label_item", "value")),
      ),
    });
    const total = sum(loanAccounts.map(({ loanAmount }) => Number(loanAmount)));
    return initiate(desk, otpStatusFor(desk, total), () => {
      const loanDetail = loanAccounts.map((pledge) => lendOn(desk, pledge));
      payIn(desk, payout.number, total);
      return { loanDetail };
    });
  },

  loanCreateLoanAccount: (ask, desk) => commit(desk, ask),
};

/** Finds the account that a loan is paid into or repaid from. Refuses the request if there is none. */
function findAccount({ store, say }: Desk, sourceId: string): Fund {
  const account = store.funds.find(({ id, type }) => id === sourceId && type !== "CORECARD");
  if (account) return account;
  throw new Refusal("ZLV-0052", say("Không tìm thấy tài khoản.", "There is no such account."));
}

/** True if a deposit's record has come back unchanged. The app adds the time by which it has sorted the list. */
const isWholePledge = (came: Pledge, told: Pledge) => isSameRecord(came, told, "savingsEndDateSort");

/** True if the request has the deposits of a plan, in any order. */
const isSamePlan = (came: Pledge[], advised: Pledge[]) =>
  came.length === advised.length && advised.every((pledge) => came.some((one) => isWholePledge(one, pledge)));

/** Opens the loan on one deposit of a plan. */
function lendOn(desk: Desk, { savingsAccountNo = "", loanAmount, expectedEndDate }: Pledge): OpenedLoan {
  const loan = openLoan(desk.store, findDeposit(desk, savingsAccountNo), Number(loanAmount), parseDay(expectedEndDate));
  return {
    loanContractCode: loan.contractNo,
    loanAmount: String(loan.borrowed),
    loanRate: String(loan.rate),
    expectedEndDate,
  };
}

/** Refuses the request if the bank account's balance is too low for a loan. */
function checkBalance({ store, say }: Desk): void {
  const account = store.funds.find(({ type }) => type === "COREBANK");
  if (account && account.balance >= LEAST_BALANCE) return;
  throw new Refusal(
    "SAV-0184",
    say("Tài khoản ngân hàng cần có ít nhất 100,000 đ để vay.", "Your bank account must hold at least 100,000 d to borrow."),
  );
}

/**
 * Finds the deposits that the customer has chosen as security. Refuses the request if one isn't on offer, or if there are too
 * many.
 */
function findChosen(pledges: Pledge[], desk: Desk): Deposit[] {
  const securities = securitiesOf(desk.store);
  const chosen = pledges.flatMap((pledge) => securities.find((deposit) => isWholePledge(pledge, pledgeOf(deposit))) ?? []);
  checkFields(desk, { loanAccounts: chosen.length === pledges.length && chosen.length <= MOST_DEPOSITS });
  return chosen;
}

const lastsUntil = (deposit: Deposit, day?: Date) => !day || maturityOf(deposit) >= day;

const cheapestUntil = ({ store }: Desk, day?: Date) =>
  securitiesOf(store)
    .filter((deposit) => lastsUntil(deposit, day))
    .sort((one, other) => loanRateOn(one) - loanRateOn(other) || availableLoanOn(other) - availableLoanOn(one));

/** Splits a loan over the deposits, in their order. Returns undefined if they aren't enough. */
function splitLoan(amount: number, deposits: Deposit[]): { deposit: Deposit; amount: number }[] | undefined {
  let rest = amount;
  const shares = deposits.slice(0, MOST_DEPOSITS).map((deposit) => {
    const share = Math.min(rest, availableLoanOn(deposit));
    rest -= share;
    return { deposit, amount: share };
  });
  return rest > 0 ? undefined : shares.filter((share) => share.amount > 0);
}

const numbersOf = ({ loanAccountNo, loanContractCode, savingsAccountNo }: Pledge) => [
  loanAccountNo,
  loanContractCode,
  savingsAccountNo,
];

const pledgeOf = (deposit: Deposit): Pledge => ({
  savingsAccountNo: deposit.number,
  savingsRate: String(deposit.lots[0]?.rate ?? ""),
  savingsEndDate: formatDatePicker(maturityOf(deposit)),
  loanExpectedLimit: availableLoanOn(deposit),
  loanLimitAmount: maxLoanOn(deposit),
  utilisationAmount: deposit.borrowed,
  loanRate: String(loanRateOn(deposit)),
});

const purposes = ({ say }: Desk): Purpose[] => [
  { code: "01", name: say("Mua sắm đồ dùng gia đình", "Household goods") },
  { code: "02", name: say("Sửa chữa nhà ở", "Home repairs") },
  { code: "03", name: say("Chữa bệnh", "Medical care") },
  { code: "04", name: say("Học tập", "Education") },
];
