import type { OneOrMany } from "../core/values.ts";

type Amount = string | number;
/** The bank sends a flag as a boolean or as text. */
export type Flag = boolean | "true" | "false" | "";

/** A deposit as the bank sends it and expects it back: a term deposit, a flexible one, or a pot into which money is paid. */
export interface Deposit {
  accountNo?: string;
  accountOwner?: string;
  /** The owner's name in an answer about a single deposit. */
  fullName?: string;
  cifNo?: string;
  branchCode?: string;
  /** The customer's account from which the deposit was paid, and to which it is paid out. */
  mediateAccountNo?: string;
  source?: string;
  /** Where the deposit was opened: "PNONLINE", "MRV_PN", "MRV_IB", "TELLER" and others. */
  channel?: string;
  accountDesc?: string;

  /** "ST": term deposit; "GG": pot; "LH": flexible deposit. */
  savingsCreateType?: string;
  /** When the interest is paid: "CK" at the end, "DK" in advance, "MK" monthly, "QK" quarterly. */
  savingsInterestType?: string;
  /** When the interest is paid, in the answer to an early withdrawal. */
  savingsClassType?: string;
  /** The code of the deposit's product. If it contains "W", the term is in weeks. */
  accountClass?: string;
  /** The length of the term: in months, such as "06". A term in weeks is given in days. */
  period?: string;
  unitName?: string;

  /** The deposited amount. */
  tdAmount?: Amount;
  tdAmountNumber?: Amount;
  /** The amount with its interest at maturity. */
  totalAmount?: Amount;
  /** The interest if the deposit is withdrawn today. */
  interestExpect?: Amount;
  /** All that is paid out if the deposit is withdrawn today. */
  totalAmountExpect?: Amount;
  /** Interest that has been paid out already, monthly or quarterly. */
  accruedInterest?: Amount;
  /** Interest that was paid in advance. */
  totalBeforeInterest?: Amount;
  /** How much of the interest paid out is taken back if the deposit is withdrawn today. */
  totalRegressAmount?: Amount;
  /** If a part of the deposit is withdrawn early, it must be a multiple of this amount. */
  flexLimitAmount?: Amount;
  /** The amount in a pot at the start of the bank's period. */
  beforeSavingsAmount?: Amount;
  /** The amount in a pot at the end of the bank's period. */
  afterSavingsAmount?: Amount;

  /** The yearly rate for the whole term, in percent. */
  amt?: Amount;
  /** The yearly rate if the deposit is withdrawn early, in percent. */
  rate?: Amount;
  /** The rates of a pot. The item "RATE" has the rate that applies, and its description. */
  listRate?: OneOrMany<{ code?: string; value?: string; description?: string }>;
  valueRate?: string;

  // Dates, dd/MM/yyyy
  openDate?: string;
  endDate?: string;
  /** The first day of the current term. */
  intStartDate?: string;
  /** The date that the bank gives for an early withdrawal made today. */
  accountingDate?: string;

  autoRollOver?: string;
  rolloverType?: string;
  /** The deposit has rolled over if this or `isRollOver` is true. */
  rollOver?: Flag;
  isRollOver?: Flag;
  /** "ON": the customer also gets a confirmation from a branch. */
  followType?: string;
  email?: string;
  inviteCode?: string;
  refId?: string;

  /** The plan by which money is paid into a pot automatically: from which account, how often and when. */
  isAutoPartialTransfer?: Flag;
  partialCycle?: string;
  partialCycleUnit?: string;
  partialDate?: string | number;
  partialAmount?: Amount;
  partialAccountNo?: string;
  partialAccountType?: string;
}

/** The customer's deposits, as the bank sends every list of them. */
export interface DepositList {
  coreAccounts?: OneOrMany<Deposit>;
  customerName?: string;
  /** The address of the customer's picture. */
  avatar?: string;
  formattedTotalAmount?: string;
  totalAmount?: Amount;
}

type DepositHeader = { categoryCode: string; productCode?: string; branchCode?: string };

declare module "../backend/functions.ts" {
  interface BankFunctions {
    savQueryListAccountTD: {
      request: {
        header: DepositHeader;
        categoryCode?: string;
        productCode?: string;
        /** The number of the overdraft whose limit is to be raised. */
        ovdAccountNo?: string;
        /** "0": all deposits; "1": those that can be withdrawn early; "2" and "3": those that can secure an overdraft. */
        requestType: "0" | "1" | "2" | "3";
        /** The most deposits to return; "0" for no limit. */
        resultLimit?: string;
        fromOpenDate?: string;
        toOpenDate?: string;
        /** The channels to search, separated by commas. */
        channel?: string;
        cifNo?: string;
        coreAccountNo?: string;
        customerNo?: string;
      };
      answer: DepositList;
    };
    savViewSavingDetail: {
      request: {
        header: DepositHeader;
        source?: string;
        branchCode?: string;
        coreAccountNo: string;
        /** The deposit's number again. This and the fields below are sent for a deposit that secures something. */
        accountNo?: string;
        cifNo?: string;
        categoryCode?: string;
        productCode?: string;
        overDraftLimit?: string;
        channel?: string;
        requestType?: string;
        resultLimit?: string;
        fromOpenDate?: string;
        toOpenDate?: string;
      };
      /** In some answers the deposit is in `coreAccount`, in others it is the answer itself. */
      answer: Deposit & { coreAccount?: Deposit };
    };
  }
}
