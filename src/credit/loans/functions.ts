import type { OneOrMany } from "../../core/values.ts";
import type { OverdraftList } from "../overdrafts/functions.ts";
import type { OpenedTransaction } from "../transactions.ts";

type Amount = string | number;

/** A loan that is secured by a deposit. Dates come as dd/MM/yyyy, rates in percent a year. */
export interface Loan {
  /** The number of the loan contract. */
  contactNo?: string;
  accountNo?: string;
  savingsAccountNo?: string;
  cifNo?: string;
  /** Where the loan was opened: "TELLER" at a branch, "PNONLINE" in the app. */
  channel?: string;
  /** The amount owed, without interest. */
  principalOutAmount?: Amount;
  interestRate?: Amount;
  startDate?: string;
  expireDate?: string;
  /** The amount that repays the whole loan today: principal and interest. */
  totalPrinAmount?: Amount;
  /** Interest until today. */
  accruedAmount?: Amount;
  /** Principal and interest until the loan's last day. */
  totalLoanExpectedAmount?: Amount;
}

export interface LoanList {
  loanAccountQuery?: OneOrMany<Loan>;
  totalAmount?: Amount;
}

/** "PAYMENT_LOAN" repays a part of a loan, "REDEEM_LOAN" all of it. */
export type RepaymentProduct = "PAYMENT_LOAN" | "REDEEM_LOAN";

/** The fields that the first request of a repayment and its commit have in common. */
interface RepaymentRequest {
  amount: string;
  loanAccount: { loanContractCode?: string; loanAccountNo?: string; cifNo?: string };
  loanTransfer: { loanInterestAmount?: Amount };
  transAccountNo: string;
  transBranchCode: string;
}

/** A loan after a repayment. */
export interface RepaidLoan {
  savingsAccountNo?: string;
  loanContractCode?: string;
  loanRate?: Amount;
  openDate?: string;
  endDate?: string;
  /** After a repayment in part, the amount that was owed before. After a repayment in full, the amount that was borrowed. */
  loanAmount?: Amount;
  /** The amount repaid. */
  transferAmount?: Amount;
  /** The amount still owed. */
  loanExpectedLimit?: Amount;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    queryLoanAndOverDrafts: {
      request: { header: { categoryCode: string; productCode: "" }; cifNo: string };
      answer: { loanQueryResponse?: LoanList; overdraftQueryResponse?: OverdraftList };
    };
    loanViewDetailLoanInfo: {
      request: { header: { categoryCode: string; productCode: RepaymentProduct | "WITHDRAWAL_LOAN" }; cifNo: string };
      answer: LoanList;
    };
    loanInitPaymentLoan: {
      request: RepaymentRequest & {
        header: { categoryCode: string; productCode: RepaymentProduct; sourceType: string; sourceId: string };
        loanChannel: string;
      };
      answer: OpenedTransaction;
    };
    loanPaymentLoan: {
      request: RepaymentRequest & {
        header: { categoryCode: string; productCode: RepaymentProduct; sourceType: string; sourceId: string; transId: string };
        otp: string;
      };
      answer: { loanAccount?: RepaidLoan };
    };
  }
}
