import { formatDay } from "../../../src/core/dates.ts";
import type { OpenedLoan, Pledge, Purpose } from "../../../src/credit/loans/open/functions.ts";
import { checkFields, isSameRecord, isSourceValid, parseAmount, parseDay } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { payIn } from "../funds.ts";
import { findDeposit } from "../savings/depositRecords.ts";
import { type Deposit, maturityDate } from "../savings/deposits.ts";
import { dayFromToday, sum } from "../savings/interest.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { perCustomer, type StoredSource } from "../store.ts";
import { commit, openTransaction } from "../transactions.ts";
import { availableLoanOn, loanRateOn, maxLoanOn, nextLoanNumbers, openLoan, securitiesOf } from "./loans.ts";

/** The largest number of deposits that can secure one loan. */
const MAX_DEPOSITS = 3;
/** The least balance of the customer's bank account with which they can borrow. */
const MIN_BALANCE = 100_000;

/** Returns the loan plans that the bank has proposed to a customer. `hasDay` is true if they had chosen a repayment date. */
const advisedPlansOf = perCustomer<{ pledges: Pledge[]; hasDay: boolean }[]>(() => []);

/** The bank's functions for new loans on deposits. */
export const newLoans: Handlers<
  "loanGetInfoCreateLoan" | "loanAdvisoryLoan" | "loanInitCreateLoanAccount" | "loanCreateLoanAccount"
> = {
  loanGetInfoCreateLoan(_, context) {
    context.checkSignature();
    const securities = securitiesOf(context.store);
    return {
      loanAccount: securities.map(pledgeOf),
      limitRecordLoan: MAX_DEPOSITS,
      totalLoanAmount: sum(securities.map(availableLoanOn)),
    };
  },

  loanAdvisoryLoan({ loanAmount, loanExpectedDate, loanAccounts, advType }, context) {
    context.checkSignature(advType, loanExpectedDate, loanAmount, ...loanAccounts.flatMap(numbersOf));
    checkBalance(context);
    const amount = parseAmount(loanAmount);
    const repayOn = loanExpectedDate ? parseDay(loanExpectedDate) : undefined;
    checkFields(context, { loanAmount: amount, loanExpectedDate: !repayOn || repayOn >= dayFromToday() });
    const offered = loanAccounts.length > 0 ? findChosen(loanAccounts, context) : cheapestUntil(context, repayOn);
    const shares = splitLoan(amount, offered);
    if (!shares || !offered.every((deposit) => lastsUntil(deposit, repayOn))) {
      const text = context.say("Không có phương án vay phù hợp.", "There is no way to lend this on your deposits.");
      throw new Refusal("SAV-0143", text);
    }
    const pledges = shares.map(({ deposit, amount }, i) => ({
      ...pledgeOf(deposit),
      ...nextLoanNumbers(context.store, i),
      loanAmount: amount,
      expectedEndDate: formatDay(repayOn ?? maturityDate(deposit)),
    }));
    advisedPlansOf(context.store).push({ pledges, hasDay: repayOn !== undefined });
    return { loanAccount: pledges, totalLoanAmount: loanAmount, loanPurposes: purposes(context) };
  },

  loanInitCreateLoanAccount({ loanAccounts, loanPurposes, creditSourceId, debitSourceId }, context) {
    context.checkSignature(...loanAccounts.flatMap(numbersOf), creditSourceId, debitSourceId);
    checkBalance(context);
    const payout = findAccount(context, creditSourceId);
    if (debitSourceId !== null) findAccount(context, debitSourceId);
    checkFields(context, {
      creditSourceId: isSourceValid(context, payout.number),
      // Only a plan with a repayment date has an account to repay from
      loanAccounts: advisedPlansOf(context.store).some(
        ({ pledges, hasDay }) => hasDay === (debitSourceId !== null) && isSamePlan(loanAccounts, pledges),
      ),
      loanPurposes: loanPurposes.every((picked) =>
        purposes(context).some((purpose) => isSameRecord(picked, purpose, "label_item", "value")),
      ),
    });
    const total = sum(loanAccounts.map(({ loanAmount }) => Number(loanAmount)));
    return openTransaction(context, otpStatusFor(context, total), () => {
      const loanDetail = loanAccounts.map((pledge) => lendOn(context, pledge));
      payIn(context, payout.number, total);
      return { loanDetail };
    });
  },

  loanCreateLoanAccount: (request, context) => commit(context, request),
};

/** Finds the account that a loan is paid into or repaid from. Refuses the request if there is none. */
function findAccount({ store, say }: RequestContext, sourceId: string): StoredSource {
  const account = store.sources.find(({ id, type }) => id === sourceId && type !== "CORECARD");
  if (account) return account;
  throw new Refusal("ZLV-0052", say("Không tìm thấy tài khoản.", "There is no such account."));
}

/** True if the app has sent a deposit's record back unchanged. It may add the field by which it sorts the deposits. */
const isSamePledge = (returned: Pledge, sent: Pledge) => isSameRecord(returned, sent, "savingsEndDateSort");

/** True if the app has sent back the deposits of a plan, in any order. */
const isSamePlan = (returned: Pledge[], proposed: Pledge[]) =>
  returned.length === proposed.length && proposed.every((sent) => returned.some((pledge) => isSamePledge(pledge, sent)));

/** Opens the loan on a deposit of a plan. */
function lendOn(context: RequestContext, { savingsAccountNo = "", loanAmount, expectedEndDate }: Pledge): OpenedLoan {
  const loan = openLoan(context.store, findDeposit(context, savingsAccountNo), Number(loanAmount), parseDay(expectedEndDate));
  return {
    loanContractCode: loan.contractNo,
    loanAmount: String(loan.borrowed),
    loanRate: String(loan.rate),
    expectedEndDate,
  };
}

/** Refuses the request if the bank account's balance is too low for a loan. */
function checkBalance({ store, say }: RequestContext): void {
  const account = store.sources.find(({ type }) => type === "COREBANK");
  if (account && account.balance >= MIN_BALANCE) return;
  throw new Refusal(
    "SAV-0184",
    say("Tài khoản ngân hàng cần có ít nhất 100,000 đ để vay.", "Your bank account must hold at least 100,000 d to borrow."),
  );
}

/** Finds the deposits that the customer has chosen as security. Refuses the request if there are too many or one isn't accepted. */
function findChosen(pledges: Pledge[], context: RequestContext): Deposit[] {
  const securities = securitiesOf(context.store);
  const chosen = pledges.flatMap((pledge) => securities.find((deposit) => isSamePledge(pledge, pledgeOf(deposit))) ?? []);
  checkFields(context, { loanAccounts: chosen.length === pledges.length && chosen.length <= MAX_DEPOSITS });
  return chosen;
}

const lastsUntil = (deposit: Deposit, day?: Date) => !day || maturityDate(deposit) >= day;

const cheapestUntil = ({ store }: RequestContext, day?: Date) =>
  securitiesOf(store)
    .filter((deposit) => lastsUntil(deposit, day))
    .sort((a, b) => loanRateOn(a) - loanRateOn(b) || availableLoanOn(b) - availableLoanOn(a));

/** Splits a loan over the deposits, in their order. Returns undefined if they can't secure all of it. */
function splitLoan(amount: number, deposits: Deposit[]): { deposit: Deposit; amount: number }[] | undefined {
  let rest = amount;
  const shares = deposits.slice(0, MAX_DEPOSITS).map((deposit) => {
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
  savingsEndDate: formatDay(maturityDate(deposit)),
  loanExpectedLimit: availableLoanOn(deposit),
  loanLimitAmount: maxLoanOn(deposit),
  utilisationAmount: deposit.borrowed,
  loanRate: String(loanRateOn(deposit)),
});

const purposes = ({ say }: RequestContext): Purpose[] => [
  { code: "01", name: say("Mua sắm đồ dùng gia đình", "Household goods") },
  { code: "02", name: say("Sửa chữa nhà ở", "Home repairs") },
  { code: "03", name: say("Chữa bệnh", "Medical care") },
  { code: "04", name: say("Học tập", "Education") },
];
