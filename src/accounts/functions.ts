import type { OneOrMany } from "../core/values.ts";

/** An account at the bank that is linked to the wallet. */
export interface CoreAccount {
  accountNo?: string;
  /** "1": the account that a statement starts with. */
  primaryAccount?: string;
  /** "A": in use. */
  status?: string;
  /** "B", "P" or "O", in upper or lower case: the customer is verified for the account. */
  verifyStatus?: string;
  /** Only present if balances were asked for. */
  availBalance?: string | number;
}

/** A transaction in an account's statement. */
export interface StatementLine {
  txnDate?: string;
  txnAmount?: string;
  /** "D": money has left the account. */
  debitCreditIndicator?: string;
  afterBalance?: string | number;
  description?: string;
}

/** The levels of identification (`identifyId`) with which customers may see their accounts. */
export const LEVELS_WITH_ACCOUNTS: readonly unknown[] = ["1", "3", "4", "5", "23", "24"];

/** Returns the screen fields that the bank expects with the request for the balances. */
export const makeBalancesScreenFields = (title = "") => ({ title, identifyIDVerified: LEVELS_WITH_ACCOUNTS });

/** Returns request fields that tell the bank what the statement's page shows. `period` is the index of the chosen period in `PERIODS`. */
export const makeStatementScreenFields = (title: string, listCoreAccount: CoreAccount[], accountNo: string, period: string) => ({
  ...makeBalancesScreenFields(title),
  listCoreAccount,
  ...{ val: accountNo, coreAccountSelect: accountNo },
  ...{ selectHT: period, hinhThuc: period },
});

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListCoreAccount: {
      request: { categoryCode?: string; userName: unknown; iGetCoreBalance: "0" | "1" };
      answer: { coreAccount?: OneOrMany<CoreAccount> };
    };
    getListStatement: {
      /** Asks either for the latest transactions (`recordNumber`), or for all between two days. */
      request: { categoryCode: string; accountNo: string; recordNumber: string; fromDate: string; toDate: string };
      answer: { listStatement?: OneOrMany<StatementLine> };
    };
  }
}
