import type { Many } from "../../core/values.ts";
import type { OverdraftList } from "../overdrafts/functions.ts";
import type { Opened } from "../transactions.ts";

type Amount = string | number;

/** A loan that is secured by a deposit. Dates come as dd/MM/yyyy, rates in percent a year. */
export interface Loan {
  contactNo?: string;
  accountNo?: string;
  savingsAccountNo?: string;
  cifNo?: string;
  /** Where it was opened: "TELLER" or "PNONLINE". */
  channel?: string;
  principalOutAmount?: Amount;
  interestRate?: Amount;
  startDate?: string;
  expireDate?: string;
  /** Principal and interest until today: what settles it. */
  totalPrinAmount?: Amount;
  accruedAmount?: Amount;
  /** The same until its last day. */
  totalLoanExpectedAmount?: Amount;
}

export interface LoanList {
  loanAccountQuery?: Many<Loan>;
  totalAmount?: Amount;
}

/** Repaying a part, or all of it. */
export type RepaymentProduct = "PAYMENT_LOAN" | "REDEEM_LOAN";

interface Repaid {
  amount: string;
  loanAccount: { loanContractCode?: string; loanAccountNo?: string; cifNo?: string };
  loanTransfer: { loanInterestAmount?: Amount };
  transAccountNo: string;
  transBranchCode: string;
}

/** The loan after a repayment. */
export interface RepaidLoan {
  savingsAccountNo?: string;
  loanContractCode?: string;
  loanRate?: Amount;
  openDate?: string;
  endDate?: string;
  /** Owed before a repayment; of a settled loan what was borrowed. */
  loanAmount?: Amount;
  transferAmount?: Amount;
  /** Still owed. */
  loanExpectedLimit?: Amount;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    queryLoanAndOverDrafts: {
      ask: { header: { categoryCode: string; productCode: "" }; cifNo: string };
      answer: { loanQueryResponse?: LoanList; overdraftQueryResponse?: OverdraftList };
    };
    loanViewDetailLoanInfo: {
      ask: { header: { categoryCode: string; productCode: RepaymentProduct | "WITHDRAWAL_LOAN" }; cifNo: string };
      answer: LoanList;
    };
    loanInitPaymentLoan: {
      ask: Repaid & {
        header: { categoryCode: string; productCode: RepaymentProduct; sourceType: string; sourceId: string };
        loanChannel: string;
      };
      answer: Opened;
    };
    loanPaymentLoan: {
      ask: Repaid & {
        header: { categoryCode: string; productCode: RepaymentProduct; sourceType: string; sourceId: string; transId: string };
        otp: string;
      };
      answer: { loanAccount?: RepaidLoan };
    };
  }
}
