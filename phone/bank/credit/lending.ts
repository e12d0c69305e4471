import { formatDatePicker } from "../../../src/core/dates.ts";
import type { OpenedLoan, Pledge, Purpose } from "../../../src/credit/loans/open/functions.ts";
import { amountOf, checkAgreed, dayOf, isSource, isWhole } from "../agreed.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { payIn } from "../funds.ts";
import { depositOf } from "../savings/depositRecords.ts";
import { type Deposit, maturityOf } from "../savings/deposits.ts";
import { dayFromToday, sum } from "../savings/interest.ts";
import { codeFor } from "../settings/confirming.ts";
import { type Fund, part } from "../store.ts";
import { commit, initiate } from "../transactions.ts";
import { leftOn, loanRateOn, mostOn, nextNumbers, openLoan, securitiesOf } from "./loans.ts";

const MOST_DEPOSITS = 3;
/** The account has to hold this much for the interest. */
const LEAST_BALANCE = 100_000;

/** How a customer has been advised to borrow, and whether they have named a day on which they repay it. */
const advised = part<{ pledges: Pledge[]; hasDay: boolean }[]>(() => []);

export const lending: Handlers<
  "loanGetInfoCreateLoan" | "loanAdvisoryLoan" | "loanInitCreateLoanAccount" | "loanCreateLoanAccount"
> = {
  loanGetInfoCreateLoan(_, desk) {
    desk.checkSignature();
    const securities = securitiesOf(desk.store);
    return {
      loanAccount: securities.map(pledgeOf),
      limitRecordLoan: MOST_DEPOSITS,
      totalLoanAmount: sum(securities.map(leftOn)),
    };
  },

  loanAdvisoryLoan({ loanAmount, loanExpectedDate, loanAccounts, advType }, desk) {
    desk.checkSignature(advType, loanExpectedDate, loanAmount, ...loanAccounts.flatMap(namesOf));
    checkBalance(desk);
    const amount = amountOf(loanAmount);
    const repayOn = loanExpectedDate ? dayOf(loanExpectedDate) : undefined;
    checkAgreed(desk, { loanAmount: amount, loanExpectedDate: !repayOn || repayOn >= dayFromToday() });
    const offered = loanAccounts.length > 0 ? chosenOf(loanAccounts, desk) : cheapestUntil(desk, repayOn);
    const shares = split(amount, offered);
    if (!shares || !offered.every((deposit) => lastsUntil(deposit, repayOn))) {
      const text = desk.say("Không có phương án vay phù hợp.", "There is no way to lend this on your deposits.");
      throw new Refusal("SAV-0143", text);
    }
    const pledges = shares.map(({ deposit, amount }, i) => ({
      ...pledgeOf(deposit),
      ...nextNumbers(desk.store, i),
      loanAmount: amount,
      expectedEndDate: formatDatePicker(repayOn ?? maturityOf(deposit)),
    }));
    advised(desk.store).push({ pledges, hasDay: repayOn !== undefined });
    return { loanAccount: pledges, totalLoanAmount: loanAmount, loanPurposes: purposes(desk) };
  },

  loanInitCreateLoanAccount({ loanAccounts, loanPurposes, creditSourceId, debitSourceId }, desk) {
    desk.checkSignature(...loanAccounts.flatMap(namesOf), creditSourceId, debitSourceId);
    checkBalance(desk);
    const payout = accountOf(desk, creditSourceId);
    if (debitSourceId !== null) accountOf(desk, debitSourceId);
    checkAgreed(desk, {
      creditSourceId: isSource(desk, payout.number),
      // Without a day to repay it on there is no account to repay it from
      loanAccounts: advised(desk.store).some(
        ({ pledges, hasDay }) => hasDay === (debitSourceId !== null) && isSplitAs(loanAccounts, pledges),
      ),
      loanPurposes: loanPurposes.every((picked) =>
        purposes(desk).some((purpose) => isWhole(picked, purpose, "label_item", "value")),
      ),
    });
    const total = sum(loanAccounts.map(({ loanAmount }) => Number(loanAmount)));
    return initiate(desk, codeFor(desk, total), () => {
      const loanDetail = loanAccounts.map((pledge) => lend(desk, pledge));
      payIn(desk, payout.number, total);
      return { loanDetail };
    });
  },

  loanCreateLoanAccount: (ask, desk) => commit(desk, ask),
};

/** The accounts that money is lent into, and repaid from. */
function accountOf({ store, say }: Desk, sourceId: string): Fund {
  const account = store.funds.find(({ id, type }) => id === sourceId && type !== "CORECARD");
  if (account) return account;
  throw new Refusal("ZLV-0052", say("Không tìm thấy tài khoản.", "There is no such account."));
}

/** The app adds the moment by which it has sorted them. */
const isWholePledge = (came: Pledge, told: Pledge) => isWhole(came, told, "savingsEndDateSort");

/** In whatever order. */
const isSplitAs = (came: Pledge[], advised: Pledge[]) =>
  came.length === advised.length && advised.every((pledge) => came.some((one) => isWholePledge(one, pledge)));

function lend(desk: Desk, { savingsAccountNo = "", loanAmount, expectedEndDate }: Pledge): OpenedLoan {
  const loan = openLoan(desk.store, depositOf(desk, savingsAccountNo), Number(loanAmount), dayOf(expectedEndDate));
  return {
    loanContractCode: loan.contractNo,
    loanAmount: String(loan.borrowed),
    loanRate: String(loan.rate),
    expectedEndDate,
  };
}

function checkBalance({ store, say }: Desk): void {
  const account = store.funds.find(({ type }) => type === "COREBANK");
  if (account && account.balance >= LEAST_BALANCE) return;
  throw new Refusal(
    "SAV-0184",
    say("Tài khoản ngân hàng cần có ít nhất 100,000 đ để vay.", "Your bank account must hold at least 100,000 d to borrow."),
  );
}

/** What the customer has chosen to borrow on. */
function chosenOf(pledges: Pledge[], desk: Desk): Deposit[] {
  const securities = securitiesOf(desk.store);
  const chosen = pledges.flatMap((pledge) => securities.find((deposit) => isWholePledge(pledge, pledgeOf(deposit))) ?? []);
  checkAgreed(desk, { loanAccounts: chosen.length === pledges.length && chosen.length <= MOST_DEPOSITS });
  return chosen;
}

const lastsUntil = (deposit: Deposit, day?: Date) => !day || maturityOf(deposit) >= day;

const cheapestUntil = ({ store }: Desk, day?: Date) =>
  securitiesOf(store)
    .filter((deposit) => lastsUntil(deposit, day))
    .sort((one, other) => loanRateOn(one) - loanRateOn(other) || leftOn(other) - leftOn(one));

/** Shares an amount out over the deposits in their order. Nothing when they don't bear it. */
function split(amount: number, deposits: Deposit[]): { deposit: Deposit; amount: number }[] | undefined {
  let rest = amount;
  const shares = deposits.slice(0, MOST_DEPOSITS).map((deposit) => {
    const share = Math.min(rest, leftOn(deposit));
    rest -= share;
    return { deposit, amount: share };
  });
  return rest > 0 ? undefined : shares.filter((share) => share.amount > 0);
}

const namesOf = ({ loanAccountNo, loanContractCode, savingsAccountNo }: Pledge) => [
  loanAccountNo,
  loanContractCode,
  savingsAccountNo,
];

const pledgeOf = (deposit: Deposit): Pledge => ({
  savingsAccountNo: deposit.number,
  savingsRate: String(deposit.lots[0]?.rate ?? ""),
  savingsEndDate: formatDatePicker(maturityOf(deposit)),
  loanExpectedLimit: leftOn(deposit),
  loanLimitAmount: mostOn(deposit),
  utilisationAmount: deposit.borrowed,
  loanRate: String(loanRateOn(deposit)),
});

const purposes = ({ say }: Desk): Purpose[] => [
  { code: "01", name: say("Mua sắm đồ dùng gia đình", "Household goods") },
  { code: "02", name: say("Sửa chữa nhà ở", "Home repairs") },
  { code: "03", name: say("Chữa bệnh", "Medical care") },
  { code: "04", name: say("Học tập", "Education") },
];
