import { formatDay } from "../../../src/core/dates.ts";
import type { CoreLoan, CoreOverdraft } from "../../../src/credit/coreBank/functions.ts";
import { checkFields } from "../checks.ts";
import type { Handlers, RequestContext } from "../context.ts";
import { fileNumberOf } from "../customerFiles.ts";
import { findDeposit, makeDepositRecord } from "../savings/depositRecords.ts";
import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { recordOf } from "./loanFunctions.ts";
import { accruedOn, type Loan, loansOf, totalOwed } from "./loans.ts";
import { availableOn, type Overdraft, overdraftsOf, totalUsed } from "./overdrafts.ts";

/** The bank's functions for loans and overdrafts in the core banking system. */
export const coreBank: Handlers<"cqLoanQueryInfo" | "cqTodQueryInfo"> = {
  cqLoanQueryInfo({ cifNo }, context) {
    checkFields(context, { cifNo: cifNo === fileNumberOf(context.store.customer) });
    const [loans, overdrafts] = [loansOf(context.store), overdraftsOf(context.store).filter(({ used }) => used > 0)];
    return {
      object: [
        ...loans.map((loan) => loanRecord(loan, context)),
        ...overdrafts.map((overdraft) => overdraftAsLoanRecord(overdraft, context)),
      ],
      totalAmount: String(totalOwed(loans) + totalUsed(overdrafts)),
    };
  },

  cqTodQueryInfo({ cifNo }, context) {
    checkFields(context, { cifNo: cifNo === fileNumberOf(context.store.customer) });
    const overdrafts = overdraftsOf(context.store);
    return { todAccountQuery: overdrafts.map(overdraftRecord), totalAmount: String(sum(overdrafts.map(({ limit }) => limit))) };
  },
};

function loanRecord(loan: Loan, context: RequestContext): CoreLoan {
  const common = {
    ...recordOf(loan, context),
    customerName: context.store.customer.name,
    financeAmount: String(loan.borrowed),
  };
  if (loan.deposit) return { ...common, savCoreAccount2: [makeDepositRecord(findDeposit(context, loan.deposit), context)] };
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
    nextPrinDate: formatDay(payDay),
    nextPrinAmount: String(nextPrincipal),
    nextMainAmount: String(accruedOn(loan, payDay)),
    totalNextAmount: String(nextPrincipal + accruedOn(loan, payDay)),
  };
}

/** Returns an overdraft as it is in the list of loans. Its amounts are in other fields than those of a loan. */
const overdraftAsLoanRecord = (overdraft: Overdraft, context: RequestContext): CoreLoan => ({
  ...overdraftRecord(overdraft),
  channel: "PNONLINE",
  lineCode: "SL000064",
  customerName: context.store.customer.name,
  savCoreAccount2: overdraft.deposits.map((number) => makeDepositRecord(findDeposit(context, number), context)),
});

const overdraftRecord = (overdraft: Overdraft): CoreOverdraft => ({
  accountNo: overdraft.accountNo,
  totalOdAmount: String(overdraft.limit),
  odInterest: String(overdraft.rate),
  startDate: formatDay(overdraft.opened),
  expireDate: formatDay(overdraft.ends),
  usedAmount: String(overdraft.used),
  avaiableAmount: String(availableOn(overdraft)),
  acyAccruedAmount: String(
    interestOn({ amount: overdraft.used, since: dayFromToday(-24), rate: overdraft.rate }, dayFromToday()),
  ),
});
