import { formatDatePicker } from "../../../src/core/dates.ts";
import type { Loan as LoanRecord, RepaidLoan } from "../../../src/credit/loans/functions.ts";
import { checkFields, compareFields, isSource, parseAmount } from "../checks.ts";
import { fileNumberOf } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { checkFunds, debit } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { accruedOn, type Loan, loansOf, owedOn, repay, totalOwed } from "./loans.ts";
import { overdraftList } from "./overdraftFunctions.ts";

/** The bank's functions for the customer's loans and their repayment. */
export const loans: Handlers<"queryLoanAndOverDrafts" | "loanViewDetailLoanInfo" | "loanInitPaymentLoan" | "loanPaymentLoan"> = {
  queryLoanAndOverDrafts({ cifNo }, desk) {
    desk.checkSignature(cifNo);
    checkFields(desk, { cifNo: cifNo === fileNumberOf(desk.store.customer) });
    const [loanQueryResponse, overdraftQueryResponse] = [loanList(desk), overdraftList(desk)];
    const hasLoans = loanQueryResponse.loanAccountQuery.length > 0;
    const hasOverdrafts = overdraftQueryResponse.listOverDraft.length > 0;
    if (!hasLoans && !hasOverdrafts) {
      const text = desk.say("Quý khách chưa có khoản vay nào. Quý khách có muốn mở khoản vay?", "You have no loan. Open one?");
      throw new Refusal("CONFIRM_TO_OPEN_LOAN", text);
    }
    return { ...(hasLoans && { loanQueryResponse }), ...(hasOverdrafts && { overdraftQueryResponse }) };
  },

  loanViewDetailLoanInfo({ cifNo }, desk) {
    checkFields(desk, { cifNo: cifNo === fileNumberOf(desk.store.customer) });
    return loanList(desk);
  },

  loanInitPaymentLoan({ header, amount, loanAccount, transAccountNo, loanChannel }, desk) {
    desk.checkSignature(transAccountNo, amount);
    const loan = findLoan(desk, loanAccount.loanContractCode);
    const paid = parseAmount(amount);
    checkFields(desk, {
      transAccountNo: isSource(desk, transAccountNo),
      ...compareFields(loanAccount, { loanAccountNo: loan.accountNo, cifNo: fileNumberOf(desk.store.customer) }),
      loanChannel: loanChannel === loan.channel,
      amount: header.productCode === "REDEEM_LOAN" ? paid === owedOn(loan) : paid <= owedOn(loan),
    });
    checkFunds(desk, transAccountNo, paid);
    return initiate(desk, otpStatusFor(desk, paid), () => {
      debit(desk, transAccountNo, paid);
      const owed = header.productCode === "REDEEM_LOAN" ? loan.borrowed : loan.principal;
      repay(desk.store, loan, paid);
      return { loanAccount: repaidRecord(loan, owed, paid) };
    });
  },

  loanPaymentLoan: (ask, desk) => commit(desk, ask),
};

/** Returns the loans that are secured by deposits. Only these can be repaid in the app. */
const securedLoans = ({ store }: Desk) => loansOf(store).filter(({ deposit }) => deposit);

function loanList(desk: Desk) {
  const secured = securedLoans(desk);
  return { loanAccountQuery: secured.map((loan) => recordOf(loan, desk)), totalAmount: totalOwed(secured) };
}

/** Returns a loan as the app gets it. */
export function recordOf(loan: Loan, { store: { customer } }: Desk): LoanRecord {
  return {
    contactNo: loan.contractNo,
    accountNo: loan.accountNo,
    savingsAccountNo: loan.deposit,
    cifNo: fileNumberOf(customer),
    channel: loan.channel,
    principalOutAmount: String(loan.principal),
    interestRate: String(loan.rate),
    startDate: formatDatePicker(loan.opened),
    expireDate: formatDatePicker(loan.repayOn),
    totalPrinAmount: String(owedOn(loan)),
    accruedAmount: String(accruedOn(loan)),
    totalLoanExpectedAmount: String(loan.principal + accruedOn(loan, loan.repayOn)),
  };
}

const repaidRecord = (loan: Loan, owed: number, paid: number): RepaidLoan => ({
  savingsAccountNo: loan.deposit,
  loanContractCode: loan.contractNo,
  loanRate: String(loan.rate),
  openDate: formatDatePicker(loan.opened),
  endDate: formatDatePicker(loan.repayOn),
  loanAmount: String(owed),
  transferAmount: String(paid),
  loanExpectedLimit: String(loan.principal),
});

function findLoan(desk: Desk, contractNo?: string): Loan {
  const loan = loansOf(desk.store).find((one) => one.contractNo === contractNo);
  if (loan) return loan;
  throw new Refusal("SAV-0191", desk.say("Không tìm thấy khoản vay.", "There is no such loan."));
}
