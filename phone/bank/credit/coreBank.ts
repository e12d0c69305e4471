import { formatDatePicker } from "../../../src/core/dates.ts";
import type { CoreLoan, CoreOverdraft } from "../../../src/credit/coreBank/functions.ts";
import { checkFields } from "../checks.ts";
import { fileNumberOf } from "../customerFiles.ts";
import type { Desk, Handlers } from "../desk.ts";
import { recordOf as depositRecord, findDeposit } from "../savings/depositRecords.ts";
import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { recordOf } from "./loanFunctions.ts";
import { accruedOn, type Loan, loansOf, totalOwed } from "./loans.ts";
import { availableOn, type Overdraft, overdraftsOf, totalUsed } from "./overdrafts.ts";

/** The customer's loans and overdrafts as the core bank's functions return them. */
export const coreBank: Handlers<"cqLoanQueryInfo" | "cqTodQueryInfo"> = {
  cqLoanQueryInfo({ cifNo }, desk) {
    checkFields(desk, { cifNo: cifNo === fileNumberOf(desk.store.customer) });
    const [loans, overdrafts] = [loansOf(desk.store), overdraftsOf(desk.store).filter(({ used }) => used > 0)];
    return {
      object: [...loans.map((loan) => loanRecord(loan, desk)), ...overdrafts.map((overdraft) => lineRecord(overdraft, desk))],
      totalAmount: String(totalOwed(loans) + totalUsed(overdrafts)),
    };
  },

  cqTodQueryInfo({ cifNo }, desk) {
    checkFields(desk, { cifNo: cifNo === fileNumberOf(desk.store.customer) });
    const overdrafts = overdraftsOf(desk.store);
    return { todAccountQuery: overdrafts.map(overdraftRecord), totalAmount: String(sum(overdrafts.map(({ limit }) => limit))) };
  },
};

function loanRecord(loan: Loan, desk: Desk): CoreLoan {
  const common = {
    ...recordOf(loan, desk),
    customerName: desk.store.customer.name,
    financeAmount: String(loan.borrowed),
  };
  if (loan.deposit) return { ...common, savCoreAccount2: [depositRecord(findDeposit(desk, loan.deposit), desk)] };
  const nextPrincipal = 12_500_000;
  const payDay = dayFromToday(19);
  return {
    ...common,
    altAccNo: `KU${loan.accountNo.slice(-6)}`,
    penalRate: (loan.rate * 1.5).toFixed(1),
    penalInt: "10",
    prinLateAmount: "0",
    interestLateAmount: "0",
    penaltyPrinAmount: "0",
    penaltyInterestAmount: "0",
    nextPrinDate: formatDatePicker(payDay),
    nextPrinAmount: String(nextPrincipal),
    nextMainAmount: String(accruedOn(loan, payDay)),
    totalNextAmount: String(nextPrincipal + accruedOn(loan, payDay)),
  };
}

/** Returns an overdraft in use as the core bank lists it: among the loans, with its amounts in other fields. */
const lineRecord = (overdraft: Overdraft, desk: Desk): CoreLoan => ({
  ...overdraftRecord(overdraft),
  channel: "PNONLINE",
  lineCode: "SL000064",
  customerName: desk.store.customer.name,
  savCoreAccount2: overdraft.deposits.map((number) => depositRecord(findDeposit(desk, number), desk)),
});

const overdraftRecord = (overdraft: Overdraft): CoreOverdraft => ({
  accountNo: overdraft.accountNo,
  totalOdAmount: String(overdraft.limit),
  odInterest: String(overdraft.rate),
  startDate: formatDatePicker(overdraft.opened),
  expireDate: formatDatePicker(overdraft.ends),
  usedAmount: String(overdraft.used),
  avaiableAmount: String(availableOn(overdraft)),
  acyAccruedAmount: String(
    interestOn({ amount: overdraft.used, since: dayFromToday(-24), rate: overdraft.rate }, dayFromToday()),
  ),
});
