import type { Many } from "../../../core/values.ts";
import type { Opened } from "../../transactions.ts";

type Amount = string | number;

/** A deposit that can be borrowed on, and, once the bank has advised, the loan on it. It goes back to the bank as it came. */
export interface Pledge {
  savingsAccountNo?: string;
  savingsRate?: Amount;
  savingsEndDate?: string;
  /** The same as a moment, by which the app has sorted. */
  savingsEndDateSort?: string;
  /** What can be borrowed on it now, at most, and what has been. */
  loanExpectedLimit?: Amount;
  loanLimitAmount?: Amount;
  utilisationAmount?: Amount;

  loanRate?: Amount;
  /** What the bank advises to borrow on it, and until when. */
  loanAmount?: Amount;
  expectedEndDate?: string;
  loanAccountNo?: string;
  loanContractCode?: string;
}

export interface Purpose {
  code?: string;
  name?: string;
}

/** How the bank would lend. */
export interface Advice {
  loanAccount?: Many<Pledge>;
  totalLoanAmount?: Amount;
  loanPurposes?: Many<Purpose>;
}

/** A loan that has been opened. */
export interface OpenedLoan {
  loanContractCode?: string;
  loanAmount?: Amount;
  loanRate?: Amount;
  expectedEndDate?: string;
}

export type LoanHeader = { categoryCode: string; productCode: "WITHDRAWAL_LOAN" };

type PaidOutHeader = LoanHeader & { sourceId: string; sourceType: string };

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    loanGetInfoCreateLoan: {
      ask: { header: LoanHeader; loanAmount: ""; loanExpectedDate: ""; loanAccounts: [] };
      answer: {
        loanAccount?: Many<Pledge>;
        /** So many deposits can secure one loan. */
        limitRecordLoan?: Amount;
        totalLoanAmount?: Amount;
      };
    };
    /** With pledges the loan is split over them; without any the bank chooses. */
    loanAdvisoryLoan: {
      ask: { header: LoanHeader; loanAmount: string; loanExpectedDate: string; loanAccounts: Pledge[]; advType?: "1" };
      answer: Advice;
    };
    loanInitCreateLoanAccount: {
      ask: {
        header: PaidOutHeader;
        debitSourceId: string | null;
        creditSourceId: string;
        loanAccounts: Pledge[];
        /** As they were picked: each with its label and value in the list. */
        loanPurposes: (Purpose & { label_item?: string; value?: string })[];
      };
      answer: Opened;
    };
    loanCreateLoanAccount: {
      ask: { header: PaidOutHeader & { transId: string }; loanAccounts: Pledge[]; otp: string | null };
      answer: { loanDetail?: Many<OpenedLoan> };
    };
  }
}
