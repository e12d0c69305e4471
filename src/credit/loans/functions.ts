import type { Many } from "../../core/values.ts";
import type { OverdraftList } from "../overdrafts/functions.ts";
import type { InitiationAnswer } from "../transactions.ts";

type Amount = string | number;

/** A loan that is secured by a deposit. Dates come as dd/MM/yyyy, rates in percent a year. */
export interface Loan {
  contactNo?: string;
  accountNo?: string;
  savingsAccountNo?: string;
  cifNo?: string;
  /** Where it was opened: "TELLER" at a counter, "PNONLINE" in the app. */
  channel?: string;
  principalOutAmount?: Amount;
  interestRate?: Amount;
  startDate?: string;
  expireDate?: string;
  /** Principal and interest until today: the amount that settles the loan. */
  totalPrinAmount?: Amount;
  /** Interest until today. */
  accruedAmount?: Amount;
  /** Principal and interest until the loan's last day. */
  totalLoanExpectedAmount?: Amount;
}

export interface LoanList {
  loanAccountQuery?: Many<Loan>;
  totalAmount?: Amount;
}

/** "PAYMENT_LOAN" repays a part of a loan, "REDEEM_LOAN" settles it. */
export type RepaymentProduct = "PAYMENT_LOAN" | "REDEEM_LOAN";

/** What both requests of a repayment say, the initiation and the commit. */
interface RepaymentRequest {
  amount: string;
  loanAccount: { loanContractCode?: string; loanAccountNo?: string; cifNo?: string };
  loanTransfer: { loanInterestAmount?: Amount };
  transAccountNo: string;
  transBranchCode: string;
}

/** A loan after a repayment, as the bank answers it. */
export interface RepaidLoan {
  savingsAccountNo?: string;
  loanContractCode?: string;
  loanRate?: Amount;
  openDate?: string;
  endDate?: string;
  /** After a part repayment the amount owed before, after a settlement the amount borrowed. */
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
      answer: InitiationAnswer;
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
