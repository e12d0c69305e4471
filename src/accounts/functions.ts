import type { Many } from "../core/values.ts";

/** An account at the bank that is linked to the wallet. */
export interface CoreAccount {
  accountNo?: string;
  /** "1": the one to start from. */
  primaryAccount?: string;
  /** "A": in use. */
  status?: string;
  /** "B", "P" or "O" in either case: the customer has been verified for it. */
  verifyStatus?: string;
  /** Only there when balances were asked for. */
  availBalance?: string | number;
}

export interface StatementLine {
  txnDate?: string;
  txnAmount?: string;
  /** "D": money went out. */
  debitCreditIndicator?: string;
  afterBalance?: string | number;
  description?: string;
}

/** The levels of identification whose holders may see their accounts. */
export const LEVELS: readonly unknown[] = ["1", "3", "4", "5", "23", "24"];

/** What the page of balances holds as it asks. The bank is sent that along with the question. */
export const heldByBalances = (title = "") => ({ title, identifyIDVerified: LEVELS });

/** The same for a statement: `option` is the place of the chosen period among all. */
export const heldByStatement = (title: string, listCoreAccount: CoreAccount[], accountNo: string, option: string) => ({
  ...heldByBalances(title),
  listCoreAccount,
  ...{ val: accountNo, coreAccountSelect: accountNo },
  ...{ selectHT: option, hinhThuc: option },
});

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListCoreAccount: {
      ask: { categoryCode?: string; userName: unknown; iGetCoreBalance: "0" | "1" };
      answer: { coreAccount?: Many<CoreAccount> };
    };
    getListStatement: {
      /** Either the latest so many, or all between two days. */
      ask: { categoryCode: string; accountNo: string; recordNumber: string; fromDate: string; toDate: string };
      answer: { listStatement?: Many<StatementLine> };
    };
  }
}
