import type { Many } from "../../../core/values.ts";
import type { InitiationAnswer } from "../../transactions.ts";

type Amount = string | number;

/** A deposit that can secure a loan and, once the bank has proposed one, that loan. It goes back to the bank as it came. */
export interface Pledge {
  savingsAccountNo?: string;
  savingsRate?: Amount;
  savingsEndDate?: string;
  /** `savingsEndDate` as an ISO date and time, added by the app when it sorts. */
  savingsEndDateSort?: string;
  /** The amount that can still be borrowed on it. */
  loanExpectedLimit?: Amount;
  /** The most that can be borrowed on it in all. */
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

/** What a loan may be used for. */
export interface Purpose {
  code?: string;
  name?: string;
}

/** The loans that the bank proposes, one on each deposit. */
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
      request: { header: LoanHeader; loanAmount: ""; loanExpectedDate: ""; loanAccounts: [] };
      answer: {
        loanAccount?: Many<Pledge>;
        /** The largest number of deposits that can secure one loan. */
        limitRecordLoan?: Amount;
        totalLoanAmount?: Amount;
      };
    };
    /** Proposes loans on the given deposits. Without any the bank chooses the deposits. */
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
      answer: InitiationAnswer;
    };
    loanCreateLoanAccount: {
      request: { header: PaidOutHeader & { transId: string }; loanAccounts: Pledge[]; otp: string | null };
      answer: { loanDetail?: Many<OpenedLoan> };
    };
  }
}
