import { formatDatePicker } from "../../../src/core/dates.ts";
import type { CoreLoan, CoreOverdraft } from "../../../src/credit/coreBank/functions.ts";
import type { Desk, Handlers } from "../desk.ts";
import { depositOf, recordOf as depositRecord } from "../savings/depositRecords.ts";
import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { recordOf } from "./loanFunctions.ts";
import { accruedOn, type Loan, loansOf, totalOwed } from "./loans.ts";
import { availableOn, type Overdraft, overdraftsOf } from "./overdrafts.ts";

/** The same loans and overdrafts, as the bank's own books have them. */
export const coreBank: Handlers<"cqLoanQueryInfo" | "cqTodQueryInfo"> = {
  cqLoanQueryInfo(_, desk) {
    const loans = loansOf(desk.store);
    return { object: loans.map((loan) => loanRecord(loan, desk)), totalAmount: String(totalOwed(loans)) };
  },

  cqTodQueryInfo(_, { store }) {
    const overdrafts = overdraftsOf(store);
    return { todAccountQuery: overdrafts.map(overdraftRecord), totalAmount: String(sum(overdrafts.map(({ limit }) => limit))) };
  },
};

function loanRecord(loan: Loan, desk: Desk): CoreLoan {
  const common = {
    ...recordOf(loan, desk),
    customerName: desk.store.customer.name,
    financeAmount: String(loan.borrowed),
  };
  if (loan.deposit) return { ...common, savCoreAccount2: [depositRecord(depositOf(desk, loan.deposit), desk)] };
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
