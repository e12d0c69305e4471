/*
 * Answers the app's requests to list the customer's loans and overdrafts, to show loan details and
 * to repay a loan. The lists are computed from the stored loans at each request. A repayment takes
 * two requests: the first checks the fields and the balance and hands `openTransaction` a callback
 * that moves the money, and the second goes to `commit`.
 */
import { formatDay } from "../../../src/core/dates.ts";
import type { Loan as LoanRecord, RepaidLoan } from "../../../src/credit/loans/functions.ts";
import { checkFields, compareFields, isSourceValid, parseAmount } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { fileNumberOf } from "../customerFiles.ts";
import { checkBalance, debit } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, openTransaction } from "../transactions.ts";
import { accruedOn, type Loan, loansOf, owedOn, repay, totalOwed } from "./loans.ts";
import { overdraftList } from "./overdraftFunctions.ts";

/** The bank's functions for the customer's loans and their repayment. */
export const loans: Handlers<"queryLoanAndOverDrafts" | "loanViewDetailLoanInfo" | "loanInitPaymentLoan" | "loanPaymentLoan"> = {
  queryLoanAndOverDrafts({ cifNo }, context) {
    context.checkSignature(cifNo);
    checkFields(context, { cifNo: cifNo === fileNumberOf(context.store.customer) });
    const [loanQueryResponse, overdraftQueryResponse] = [loanList(context), overdraftList(context)];
    const hasLoans = loanQueryResponse.loanAccountQuery.length > 0;
    const hasOverdrafts = overdraftQueryResponse.listOverDraft.length > 0;
    // A customer with only one kind of debt still gets an answer. The refusal, whose text is a
    // question, is for those with neither.
    if (!hasLoans && !hasOverdrafts) {
      const text = context.say("Quý khách chưa có khoản vay nào. Quý khách có muốn mở khoản vay?", "You have no loan. Open one?");
      throw new Refusal("CONFIRM_TO_OPEN_LOAN", text);
    }
    // Spreading `false` adds nothing, so the key of an empty list is absent from the answer.
    return { ...(hasLoans && { loanQueryResponse }), ...(hasOverdrafts && { overdraftQueryResponse }) };
  },

  loanViewDetailLoanInfo({ cifNo }, context) {
    checkFields(context, { cifNo: cifNo === fileNumberOf(context.store.customer) });
    return loanList(context);
  },

  loanInitPaymentLoan({ header, amount, loanAccount, transAccountNo, loanChannel }, context) {
    context.checkSignature(transAccountNo, amount);
    // This must be the stored object, not a copy: `repay` changes it in place and finds it in the
    // list by identity.
    const loan = findLoan(context, loanAccount.loanContractCode);
    const paid = parseAmount(amount);
    // A redemption must pay exactly what is owed today, interest included. Other repayments may
    // pay less, but not more.
    checkFields(context, {
      transAccountNo: isSourceValid(context, transAccountNo),
      ...compareFields(loanAccount, { loanAccountNo: loan.accountNo, cifNo: fileNumberOf(context.store.customer) }),
      loanChannel: loanChannel === loan.channel,
      amount: header.productCode === "REDEEM_LOAN" ? paid === owedOn(loan) : paid <= owedOn(loan),
    });
    checkBalance(context, transAccountNo, paid);
    return openTransaction(context, otpStatusFor(context, paid), () => {
      debit(context, transAccountNo, paid);
      // Read this before `repay` lowers the principal. With 80,000,000 of principal and 450,000 of
      // interest, paying 1,000,000 reports 80,000,000 as `loanAmount` and 79,450,000 as what is
      // left.
      const owed = header.productCode === "REDEEM_LOAN" ? loan.borrowed : loan.principal;
      repay(context.store, loan, paid);
      // A loan repaid in full has left the list by now, but its object still has the values for
      // the record.
      return { loanAccount: repaidRecord(loan, owed, paid) };
    });
  },

  loanPaymentLoan: (request, context) => commit(context, request),
};

/** Returns the customer's loans that are secured by deposits. Only these can be repaid in the app. */
const securedLoans = ({ store }: RequestContext) => loansOf(store).filter(({ deposit }) => deposit);

/**
 * `totalAmount` is principal only, so it can be lower than the sum of the records'
 * `totalPrinAmount`.
 */
function loanList(context: RequestContext) {
  const secured = securedLoans(context);
  return { loanAccountQuery: secured.map((loan) => recordOf(loan, context)), totalAmount: totalOwed(secured) };
}

/** Returns a loan as the app gets it. */
export function recordOf(loan: Loan, { store: { customer } }: RequestContext): LoanRecord {
  // `totalPrinAmount` includes the interest up to today, and `totalLoanExpectedAmount` the
  // interest up to the repayment day.
  return {
    contactNo: loan.contractNo,
    accountNo: loan.accountNo,
    savingsAccountNo: loan.deposit,
    cifNo: fileNumberOf(customer),
    channel: loan.channel,
    principalOutAmount: String(loan.principal),
    interestRate: String(loan.rate),
    startDate: formatDay(loan.opened),
    expireDate: formatDay(loan.repayOn),
    totalPrinAmount: String(owedOn(loan)),
    accruedAmount: String(accruedOn(loan)),
    totalLoanExpectedAmount: String(loan.principal + accruedOn(loan, loan.repayOn)),
  };
}

/**
 * Call this after `repay`, since `loanExpectedLimit` is the principal that remains.
 */
const repaidRecord = (loan: Loan, owed: number, paid: number): RepaidLoan => ({
  savingsAccountNo: loan.deposit,
  loanContractCode: loan.contractNo,
  loanRate: String(loan.rate),
  openDate: formatDay(loan.opened),
  endDate: formatDay(loan.repayOn),
  loanAmount: String(owed),
  transferAmount: String(paid),
  loanExpectedLimit: String(loan.principal),
});

/**
 * A missing contract number matches no loan, so it is refused like an unknown one.
 */
function findLoan(context: RequestContext, contractNo?: string): Loan {
  const loan = loansOf(context.store).find((loan) => loan.contractNo === contractNo);
  if (loan) return loan;
  throw new Refusal("SAV-0191", context.say("Không tìm thấy khoản vay.", "There is no such loan."));
}
