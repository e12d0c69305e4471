import type { BookEntry, EntryRequest, Tab } from "../../../src/book/functions.ts";
import { unescapeText } from "../../../src/core/values.ts";
import { checkFields } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { type BankProvider, PROVIDERS } from "../payment/providers.ts";
import { perCustomer, type Store } from "../store.ts";
import { bankName, isAtOtherBank, isTransfer, transferNames } from "./beneficiaries.ts";
import { canPayAutomatically, isCardRepayment } from "./bookServices.ts";
import { repaidCards } from "./creditCards.ts";
import { checkEntry } from "./entryRules.ts";
import { firstEntries, makeEntry, type StoredEntry } from "./firstEntries.ts";

const entriesOf = perCustomer<StoredEntry[]>(({ customer }) => firstEntries(customer));

/** Returns the ids of cards that are repaid automatically without an entry that says so, or the other way round. */
export function misstatedCards(store: Store): string[] {
  const repaid = new Set(repaidCards(store).map(({ cardId }) => cardId));
  const recorded = new Set(
    entriesOf(store).flatMap((entry) => (isCardRepayment(entry.productCode) && isAutomatic(entry) ? entry.inputValue : [])),
  );
  return [...repaid, ...recorded].filter((cardId) => repaid.has(cardId) !== recorded.has(cardId));
}

/** True if the bank pays the entry automatically. */
const isAutomatic = ({ saveStatus }: Pick<BookEntry, "saveStatus">) => saveStatus === "SO" || saveStatus === "CO";

const favouritesOf = perCustomer(() => new Set<string>());

/** The bank's functions for the customer's transaction book. */
export const bookEntries: Handlers<
  | "getListProductRecently"
  | "addProductRecently"
  | "modifyProductRecently"
  | "removeProductRecently"
  | "updateProductRecently"
  | "checkExistStandingOrder"
  | "addFavouriteProduct"
> = {
  getListProductRecently({ inputType }, context) {
    context.checkSignature(inputType);
    const entries = entriesOf(context.store).filter((entry) => tabOf(entry) === inputType);
    // For an empty list of transfers, the bank doesn't refuse
    if (entries.length === 0 && inputType === "TT") {
      throw new Refusal("ZLV-5010", context.say("Danh bạ chưa có dữ liệu.", "The book is empty."));
    }
    return { listProductRecently: entries.map((entry) => withNames(entry, context)) };
  },

  addProductRecently(request, context) {
    const fields = readEntry(request, context);
    const { header, productCode, inputValue } = request;
    // Transfers from a bank account have product codes of their own
    const ending = isTransfer(productCode) && header.sourceType === "COREBANK" ? "_CB" : "";
    entriesOf(context.store).push(makeEntry(productCode + ending, inputValue, fields));
    return {};
  },

  modifyProductRecently(request, context) {
    const fields = readEntry(request, context);
    const entry = entriesOf(context.store)[indexOfEntry(context, request.id)];
    if (entry) Object.assign(entry, fields);
    return {};
  },

  removeProductRecently({ id }, context) {
    entriesOf(context.store).splice(indexOfEntry(context, id), 1);
    return {};
  },

  updateProductRecently({ header, productCode, inputValue, saveStatus, owner, providerName, billType }, context) {
    const isOrder = saveStatus === "SO";
    checkFields(context, { owner: owner === { S: "0", RD: "1", SO: "1" }[saveStatus] });
    saveEntry(context, productCode, inputValue, {
      categoryCode: header.categoryCode,
      saveStatus: saveStatus as BookEntry["saveStatus"],
      scheduleType: saveStatus === "S" ? undefined : "MONTH",
      sourceType: isOrder ? header.sourceType : undefined,
      sourceValue: isOrder ? header.sourceValue : undefined,
      providerName,
      billType,
    });
    return {};
  },

  checkExistStandingOrder({ productCode, inputValue }, context) {
    // The real bank uses both codes
    if (!canPayAutomatically(productCode)) throw new Refusal(productCode === "CKVN" ? "NotFound" : "404", "Not found");
    const saved = findEntry(context, productCode, inputValue)?.saveStatus;
    return { saveStatus: saved === "SO" ? "C_SO" : saved === "RD" ? "C_RD" : "P_SO" };
  },

  addFavouriteProduct({ favouriteProduct }, context) {
    context.checkSignature();
    favouritesOf(context.store).add(favouriteProduct.providerCode);
    return {};
  },
};

/** Saves a payee in the transaction book, or changes the entry if there is one already. */
export function saveEntry(context: RequestContext, productCode: string, inputValue: string, fields: Partial<StoredEntry>): void {
  const entry = findEntry(context, productCode, inputValue);
  if (entry) Object.assign(entry, fields);
  else entriesOf(context.store).push(makeEntry(productCode, inputValue, fields));
}

/** True if the customer's transaction book has this payee. */
export const isInBook = (context: RequestContext, providerCode: string, inputValue: string): boolean =>
  Boolean(findEntry(context, providerCode, inputValue));

/** Finds an entry by its product code and payment code. The book has texts as they were sent, perhaps with HTML entities. */
const findEntry = (context: RequestContext, productCode: string, inputValue: string) =>
  entriesOf(context.store).find(
    (entry) => entry.productCode === productCode && unescapeText(entry.inputValue) === unescapeText(inputValue),
  );

function indexOfEntry(context: RequestContext, id: unknown): number {
  const index = entriesOf(context.store).findIndex((entry) => entry.id === String(id));
  if (index < 0) throw new Refusal("ZLV-5012", context.say("Không tìm thấy danh bạ.", "There is no such contact."));
  return index;
}

/** Returns the checked fields of an entry to save. Fields that aren't sent stay as they were. An empty account means the wallet. */
function readEntry(request: EntryRequest, context: RequestContext): Partial<StoredEntry> {
  const { header, id, userId, accountEwallet, providerCode, benefitBankid, ...fields } = request;
  context.checkSignature(request.inputValue, request.saveStatus, accountEwallet);
  checkEntry(request, context);
  if (request.saveStatus !== "S" && !canPayAutomatically(request.productCode)) {
    throw new Refusal(
      "ZLV-5013",
      context.say("Dịch vụ không hỗ trợ Ủy thác thanh toán.", "This service can't be paid automatically."),
    );
  }
  const wallet = { sourceType: "COREPN", sourceValue: context.store.customer.userName };
  const account = accountEwallet === undefined ? {} : { sourceType: header.sourceType, sourceValue: accountEwallet };
  const source = accountEwallet === "" ? wallet : account;
  return {
    ...fields,
    ...(benefitBankid && { benefitBankId: benefitBankid }),
    ...(isAutomatic(request) ? source : { sourceType: "", sourceValue: "" }),
  };
}

/** Returns the tab that an entry is on: "CT" for transfers, "TT" for payments. */
const tabOf = ({ productCode }: Pick<StoredEntry, "productCode">): Tab => (/^CT/.test(productCode) ? "CT" : "TT");

/** Returns an entry with its names from the bank's own lists. */
function withNames(entry: StoredEntry, context: RequestContext): BookEntry {
  const { say } = context;
  const { categoryCode, ...stored } = entry;
  const transfer = transferNames(entry.productCode, context);
  if (transfer)
    return { ...stored, ...transfer, bankName: isAtOtherBank(entry.productCode) ? bankName(entry.benefitBankId) : "" };
  if (isCardRepayment(entry.productCode)) {
    return {
      ...stored,
      productName: say("Thanh toán thẻ tín dụng", "Credit card repayment"),
      inputType: say("Số thẻ", "Card number"),
    };
  }
  const provider = providerOf(entry);
  const [vi, en] = CODES[provider?.categories[0] ?? ""] ?? ["Mã khách hàng", "Customer code"];
  const { providerCode, providerName, billType } = provider ?? entry;
  return {
    ...stored,
    productName: providerName,
    // This is the provider's own code, not that of its service
    providerCode: providerCode && `${providerCode}_CO`,
    providerName,
    billType,
    inputType: say(vi, en),
  };
}

/** What the payment code is called, by the provider's category. */
const CODES: Record<string, [vi: string, en: string]> = {
  D_PAYBILL_POSTPAID: ["Số điện thoại", "Phone number"],
  D_PAYBILL_TRAIN_TICKET: ["Mã đặt chỗ", "Booking code"],
  D_PAYBILL_SECURITIES: ["Số tài khoản", "Account number"],
};

const providerOf = ({ productCode }: StoredEntry) => PROVIDERS.find(({ providerCode }) => providerCode === productCode);

/** A saved payee as native's picker lists it. Some have the provider's code only as `productCode`. */
export interface SavedPayee extends Partial<Pick<BankProvider, "providerCode" | "providerName" | "billType" | "addFavourite">> {
  productCode?: string;
  inputValue: string;
}

/** Returns the payees that a customer has saved for a category, as native's picker lists them. */
export function savedPayeesOf(store: Store, categoryCode: string): SavedPayee[] {
  const saved = entriesOf(store).filter((entry) =>
    entry.categoryCode ? entry.categoryCode === categoryCode : providerOf(entry)?.categories.includes(categoryCode),
  );
  return saved.map((entry) => {
    const provider: Partial<BankProvider> = providerOf(entry) ?? entry;
    const { providerCode = entry.productCode, providerName, billType, addFavourite } = provider;
    const code = entry.saveStatus === "RD" ? { productCode: providerCode } : { providerCode };
    return { ...code, providerName, inputValue: unescapeText(entry.inputValue), billType, addFavourite };
  });
}
