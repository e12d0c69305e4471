import type { OneOrMany } from "../../../core/values.ts";
import type { OpenedTransaction } from "../../transactions.ts";

type Amount = string | number;

/** A deposit that can secure a loan, and the loan that the bank proposes on it, if any. The bank expects the whole record back. */
export interface Pledge {
  savingsAccountNo?: string;
  savingsRate?: Amount;
  savingsEndDate?: string;
  /** `savingsEndDate` as an ISO date and time. The app adds it when it sorts, and sends it to the bank too. */
  savingsEndDateSort?: string;
  /** The amount that can still be borrowed on it. */
  loanExpectedLimit?: Amount;
  /** The most that can be borrowed on it in total. */
  loanLimitAmount?: Amount;
  /** The amount that has been borrowed on it. */
  utilisationAmount?: Amount;

  loanRate?: Amount;
  /** The amount of the proposed loan, and its last day. */
  loanAmount?: Amount;
  expectedEndDate?: string;
  loanAccountNo?: string;
  loanContractCode?: string;
}

export interface Purpose {
  code?: string;
  name?: string;
}

/** The loans that the bank proposes, one on each deposit. */
export interface Advice {
  loanAccount?: OneOrMany<Pledge>;
  totalLoanAmount?: Amount;
  loanPurposes?: OneOrMany<Purpose>;
}

export interface OpenedLoan {
  loanContractCode?: string;
  loanAmount?: Amount;
  loanRate?: Amount;
  expectedEndDate?: string;
}

export type LoanHeader = { categoryCode: string; productCode: "WITHDRAWAL_LOAN" };

/** The header with the account that the loan is paid into. */
type PaidOutHeader = LoanHeader & { sourceId: string; sourceType: string };

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    loanGetInfoCreateLoan: {
      request: { header: LoanHeader; loanAmount: ""; loanExpectedDate: ""; loanAccounts: [] };
      answer: {
        loanAccount?: OneOrMany<Pledge>;
        /** The largest number of deposits that can secure one loan. */
        limitRecordLoan?: Amount;
        totalLoanAmount?: Amount;
      };
    };
    /** Proposes loans on the deposits in the request. If it has none, the bank chooses them. */
    loanAdvisoryLoan: {
      request: { header: LoanHeader; loanAmount: string; loanExpectedDate: string; loanAccounts: Pledge[]; advType?: "1" };
      answer: Advice;
    };
    loanInitCreateLoanAccount: {
      request: {
        header: PaidOutHeader;
        debitSourceId: string | null;
        creditSourceId: string;
        loanAccounts: Pledge[];
        /** The picked purposes, each with its label and value in the picker. */
        loanPurposes: (Purpose & { label_item?: string; value?: string })[];
      };
      answer: OpenedTransaction;
    };
    loanCreateLoanAccount: {
      request: { header: PaidOutHeader & { transId: string }; loanAccounts: Pledge[]; otp: string | null };
      answer: { loanDetail?: OneOrMany<OpenedLoan> };
    };
  }
}
