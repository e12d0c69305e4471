import type { BookEntry } from "../../../src/book/functions.ts";
import type { Customer } from "../customers.ts";
import { CARD_REPAYMENT } from "./bookServices.ts";

/** An entry of a customer's transaction book, as the bank stores it. The names that the app sees come from the bank's own lists. */
export interface StoredEntry extends BookEntry {
  id: string;
  productCode: string;
  inputValue: string;
  /** The category of the service from which the customer saved the entry, if they paid a bill there. */
  categoryCode?: string;
}

let lastId = 0;
/** Returns an entry with a new id. */
export const makeEntry = (
  productCode: string,
  inputValue: string,
  fields: Omit<StoredEntry, "id" | "productCode" | "inputValue">,
): StoredEntry => {
  lastId += 1;
  return { ...fields, id: String(lastId), productCode, inputValue };
};

const MONTHLY = { saveStatus: "SO", scheduleType: "MONTH" } as const;
const REPAID = { saveStatus: "CO", lastValue: "POAA0001" } as const;

/** Returns the entries of a customer's transaction book on the first day. It is empty for customers without a bank account. */
export function firstEntries({ userName, bankAccount, isUnverified }: Customer): StoredEntry[] {
  const wallet = { sourceType: "COREPN", sourceValue: userName };
  if (!bankAccount) return [];
  if (isUnverified) return writtenByOthers({ sourceType: "COREBANK", sourceValue: bankAccount });
  return [
    makeEntry("DLSH", "PD0100234567", { ...MONTHLY, ...wallet }),
    makeEntry("MBHX", "0905112238", { categoryCode: "D_PAYBILL_POSTPAID", saveStatus: "RD", scheduleType: "MONTH" }),
    makeEntry("VTLBILLING", "0243812356", { categoryCode: "D_PAYBILL_TELECOM", saveStatus: "S" }),
    makeEntry("DSTN", "tn-88e7", { saveStatus: "S" }),
    makeEntry("CKVN", "008C112233", { saveStatus: "S" }),
    // The first of these is paid from no account, the second from a closed one
    makeEntry("DLTN", "TN0021", { ...MONTHLY, providerName: "" }),
    makeEntry("DLDB", "DB0021", { ...MONTHLY, sourceType: "COREBANK", sourceValue: "100200300222" }),
    makeEntry("CT", "0987654321", { objectValue: "TRAN QUOC BAO", saveStatus: "S" }),
    makeEntry("CT_OTHER_B_BY_ACC", "19035512345678", {
      objectValue: "DO THI HANH",
      benefitBankId: "970407",
      ...MONTHLY,
      ...wallet,
      transferAmount: "4500000.00",
      transferDay: 32,
      message: "Tien thue nha",
    }),
  ];
}

/** Returns entries as earlier apps and branches have written them: with other codes, texts, rules and kinds of transfer, some twice. */
const writtenByOthers = (account: Pick<StoredEntry, "sourceType" | "sourceValue">): StoredEntry[] => [
  makeEntry(`QV_${CARD_REPAYMENT}`, "880021", {
    providerName: "",
    objectValue: "5310 **** **** 5544",
    saveStatus: "CO",
    lastValue: "POAA0003",
    ...account,
  }),
  makeEntry(CARD_REPAYMENT, "880022", { objectValue: "5310 **** **** 8877", ...REPAID, ...account }),
  makeEntry(CARD_REPAYMENT, "880023", { objectValue: "4890 **** **** 3344", ...REPAID, saveStatus: "SO", ...account }),
  ...[1, 2].map(() => makeEntry(CARD_REPAYMENT, "880024", { objectValue: "4890 **** **** 0011", ...REPAID, ...account })),
  makeEntry("NSBM", "nb&amp;12", { productShortName: "Bạch Mai", saveStatus: "RD", ...account }),
  makeEntry("CKVN", "008C445566", { saveStatus: "RD", scheduleType: "MONTH" }),
  { ...makeEntry("DSTN", "TN-0001", { saveStatus: "S" }), id: "" },
  makeEntry("CTB_CC", "HOALA888", {
    objectValue: "CTY HOA &amp; LA",
    ...MONTHLY,
    ...account,
    transferAmount: "750000",
    transferDay: "05",
    message: "Tien hoa",
  }),
  makeEntry("CT_OTHER_B_BY_ACC", "0451000223344", {
    objectValue: "VO ANH TUAN",
    ...MONTHLY,
    transferAmount: "600,000",
    transferDay: 10,
    message: "Tien dien",
  }),
  makeEntry("CT_OTHER_B_BY_ACC", "880066001122", {
    objectValue: "BUI THI SEN",
    benefitBankId: "970499",
    ...MONTHLY,
    ...account,
    transferAmount: 900_000,
    transferDay: 12,
    message: "Tien gao",
  }),
  makeEntry("CT_QR", "00020101", { providerName: "QR", saveStatus: "S" }),
];
