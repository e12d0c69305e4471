import type { Many } from "../core/values.ts";

type Amount = string | number;
/** Flags come as booleans or as their texts. */
export type Flag = boolean | "true" | "false" | "";

/** A deposit as the bank sends it, and takes it back: a term deposit, a flexible one, or a pot that money is added to. */
export interface Deposit {
  accountNo?: string;
  accountOwner?: string;
  /** The owner, where a single deposit is answered. */
  fullName?: string;
  cifNo?: string;
  branchCode?: string;
  /** The customer's account that it was paid from, and is paid out to. */
  mediateAccountNo?: string;
  source?: string;
  /** Where it was opened: "PNONLINE", "MRV_PN", "MRV_IB", "TELLER" and others. */
  channel?: string;
  accountDesc?: string;

  /** "ST" for a term, "GG" a pot, "LH" flexible. */
  savingsCreateType?: string;
  /** When the interest is paid: "CK" at the end, "DK" in advance, "MK" monthly, "QK" quarterly. */
  savingsInterestType?: string;
  /** The same in the result of a settlement. */
  savingsClassType?: string;
  /** Its product. One that holds "W" counts its term in weeks. */
  accountClass?: string;
  /** "06" months; of a term in weeks its days. */
  period?: string;
  unitName?: string;

  /** What is on it. */
  tdAmount?: Amount;
  tdAmountNumber?: Amount;
  /** With the interest at maturity. */
  totalAmount?: Amount;
  /** Interest, and all that is paid out, if it is settled today. */
  interestExpect?: Amount;
  totalAmountExpect?: Amount;
  /** Interest that has been paid out, in advance or by month and quarter. */
  accruedInterest?: Amount;
  totalBeforeInterest?: Amount;
  /** What of it is taken back if it is settled today. */
  totalRegressAmount?: Amount;
  /** A part of the deposit can be settled in multiples of this. */
  flexLimitAmount?: Amount;
  /** A pot at the start and at the end of the bank's period. */
  beforeSavingsAmount?: Amount;
  afterSavingsAmount?: Amount;

  /** Percent a year: for the term, and if it is settled before. */
  amt?: Amount;
  rate?: Amount;
  /** Of a pot: the entry "RATE" has the rate that holds, and its description. */
  listRate?: Many<{ code?: string; value?: string; description?: string }>;
  valueRate?: string;

  // Dates, dd/MM/yyyy
  openDate?: string;
  endDate?: string;
  /** Of the term that runs. */
  intStartDate?: string;
  /** On which it would be settled. */
  accountingDate?: string;

  autoRollOver?: string;
  rolloverType?: string;
  /** Either says that it has rolled over. */
  rollOver?: Flag;
  isRollOver?: Flag;
  /** "ON": the customer also has a confirmation from a branch. */
  followType?: string;
  email?: string;
  inviteCode?: string;
  refId?: string;

  /** A pot's plan: from which account, how often and when money comes in by itself. */
  isAutoPartialTransfer?: Flag;
  partialCycle?: string;
  partialCycleUnit?: string;
  partialDate?: string | number;
  partialAmount?: Amount;
  partialAccountNo?: string;
  partialAccountType?: string;
}

/** A customer's deposits, as every list of them comes. */
export interface DepositList {
  coreAccounts?: Many<Deposit>;
  customerName?: string;
  /** Address of a picture. */
  avatar?: string;
  formattedTotalAmount?: string;
  totalAmount?: Amount;
}

type DepositHeader = { categoryCode: string; productCode?: string; branchCode?: string };

declare module "../backend/functions.ts" {
  interface BankFunctions {
    savQueryListAccountTD: {
      ask: {
        header: DepositHeader;
        categoryCode?: string;
        productCode?: string;
        /** Whose limit is to be raised. */
        ovdAccountNo?: string;
        /** "0" all, "1" those that can be settled, "2" and "3" those that an overdraft can be secured with. */
        requestType: "0" | "1" | "2" | "3";
        /** "0" for no limit. */
        resultLimit?: string;
        fromOpenDate?: string;
        toOpenDate?: string;
        /** Several stand with commas between them. */
        channel?: string;
        cifNo?: string;
        coreAccountNo?: string;
        customerNo?: string;
      };
      answer: DepositList;
    };
    savViewSavingDetail: {
      ask: {
        header: DepositHeader;
        source?: string;
        branchCode?: string;
        coreAccountNo: string;
        /** The same number, and what else is said of a deposit that secures something. */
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
      /** Some answers hold the deposit itself. */
      answer: Deposit & { coreAccount?: Deposit };
    };
  }
}
