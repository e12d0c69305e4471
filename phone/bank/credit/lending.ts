import { formatDatePicker, stringToDate } from "../../../src/core/dates.ts";
import type { OpenedLoan, Pledge, Purpose } from "../../../src/credit/loans/open/functions.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { payIn } from "../funds.ts";
import { depositOf } from "../savings/depositRecords.ts";
import { type Deposit, maturityOf } from "../savings/deposits.ts";
import { sum } from "../savings/interest.ts";
import { codeFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { leftOn, loanRateOn, mostOn, nextNumbers, openLoan, securitiesOf } from "./loans.ts";

const MOST_DEPOSITS = 3;
/** The account has to hold this much for the interest. */
const LEAST_BALANCE = 100_000;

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
    const repayOn = dayOf(loanExpectedDate);
    const chosen = loanAccounts.map(({ savingsAccountNo = "" }) => depositOf(desk, savingsAccountNo));
    const offered = chosen.length > 0 ? chosen : cheapestUntil(desk, repayOn);
    const shares = split(Number(loanAmount), offered);
    if (!shares) {
      const text = desk.say("Không có phương án vay phù hợp.", "There is no way to lend this on your deposits.");
      throw new Refusal("SAV-0143", text);
    }
    return {
      loanAccount: shares.map(({ deposit, amount }, i) => ({
        ...pledgeOf(deposit),
        ...nextNumbers(desk.store, i),
        loanAmount: amount,
        expectedEndDate: formatDatePicker(repayOn ?? maturityOf(deposit)),
      })),
      totalLoanAmount: loanAmount,
      loanPurposes: purposes(desk),
    };
  },

  loanInitCreateLoanAccount({ header, loanAccounts, creditSourceId, debitSourceId }, desk) {
    desk.checkSignature(...loanAccounts.flatMap(namesOf), creditSourceId, debitSourceId);
    checkBalance(desk);
    const account = desk.store.funds.find(({ id }) => id === header.sourceId);
    if (!account) throw new Refusal("ZLV-0052", desk.say("Không tìm thấy tài khoản.", "There is no such account."));
    const total = sum(loanAccounts.map(({ loanAmount }) => Number(loanAmount)));
    return initiate(desk, codeFor(desk, total), () => {
      const loanDetail = loanAccounts.map((pledge) => lend(desk, pledge));
      payIn(desk, account.number, total);
      return { loanDetail };
    });
  },

  loanCreateLoanAccount: (ask, desk) => commit(desk, ask),
};

function lend(desk: Desk, { savingsAccountNo = "", loanAmount, expectedEndDate }: Pledge): OpenedLoan {
  const loan = openLoan(desk.store, depositOf(desk, savingsAccountNo), Number(loanAmount), dayOf(expectedEndDate));
  return {
    loanContractCode: loan.contractNo,
    loanAmount: String(loan.borrowed),
    loanRate: String(loan.rate),
    expectedEndDate,
  };
}

const dayOf = (text?: string) => (text && stringToDate(text, "dd/MM/yyyy", "/")) || undefined;

function checkBalance({ store, say }: Desk): void {
  const account = store.funds.find(({ type }) => type === "COREBANK");
  if (account && account.balance >= LEAST_BALANCE) return;
  throw new Refusal(
    "SAV-0184",
    say("Tài khoản ngân hàng cần có ít nhất 100,000 đ để vay.", "Your bank account must hold at least 100,000 d to borrow."),
  );
}

/** Deposits that still run on that day. */
const cheapestUntil = ({ store }: Desk, day?: Date) =>
  securitiesOf(store)
    .filter((deposit) => !day || maturityOf(deposit) >= day)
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
