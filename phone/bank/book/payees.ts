import type { BookEntry, EntryRequest, Tab } from "../../../src/book/functions.ts";
import { unEscape } from "../../../src/core/values.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { COMPANIES, type Company } from "../payment/billers.ts";
import { part } from "../store.ts";
import { bankName, transferNames } from "./beneficiaries.ts";
import { CARD_REPAYMENT, canPayByItself } from "./bookServices.ts";

/** An entry of a customer's transaction book. Its names come from the bank's own lists, whatever it was saved under. */
export interface Payee extends BookEntry {
  id: string;
  productCode: string;
  inputValue: string;
  /** The service that it was saved from, if it was one. */
  categoryCode?: string;
}

let lastId = 0;
const entry = (productCode: string, inputValue: string, more: Omit<Payee, "id" | "productCode" | "inputValue">): Payee => {
  lastId += 1;
  return { id: String(lastId), productCode, inputValue, ...more };
};

export const payeesOf = part<Payee[]>(({ customer }) => [
  entry("DLSH", "PD0100234567", {
    saveStatus: "SO",
    scheduleType: "MONTH",
    sourceType: "COREPN",
    sourceValue: customer.userName,
  }),
  entry("MBHX", "0905112238", { categoryCode: "D_PAYBILL_POSTPAID", saveStatus: "RD", scheduleType: "MONTH" }),
  entry("VTLBILLING", "0243812356", { categoryCode: "D_PAYBILL_TELECOM", saveStatus: "S" }),
  entry("DSTN", "tn-88e7", { saveStatus: "S" }),
  entry("CKVN", "008C112233", { saveStatus: "S" }),
  entry("CT", "0987654321", { objectValue: "TRAN QUOC BAO", saveStatus: "S" }),
  entry("CT_OTHER_B_BY_ACC", "19035512345678", {
    objectValue: "DO THI HANH",
    benefitBankId: "970407",
    saveStatus: "SO",
    scheduleType: "MONTH",
    sourceType: "COREPN",
    sourceValue: customer.userName,
    transferAmount: 4_500_000,
    transferDay: 32,
    message: "Tien thue nha",
  }),
]);

const favouritesOf = part(() => new Set<string>());

export const payees: Handlers<
  | "getListProductRecently"
  | "addProductRecently"
  | "modifyProductRecently"
  | "removeProductRecently"
  | "updateProductRecently"
  | "checkExistStandingOrder"
  | "addFavouriteProduct"
> = {
  getListProductRecently({ inputType }, desk) {
    desk.checkSignature(inputType);
    const held = payeesOf(desk.store).filter((one) => tabOf(one) === inputType);
    if (held.length === 0) throw new Refusal("ZLV-5010", desk.say("Danh bạ chưa có dữ liệu.", "The book is empty."));
    return { listProductRecently: held.map((one) => withNames(one, desk)) };
  },

  addProductRecently(ask, desk) {
    const written = readEntry(ask, desk);
    if (find(desk, ask.productCode, written.inputValue)) {
      throw new Refusal("ZLV-5011", desk.say("Danh bạ này đã được lưu.", "This contact has been saved already."));
    }
    payeesOf(desk.store).push(entry(written.productCode, written.inputValue, written));
    return {};
  },

  modifyProductRecently(ask, desk) {
    const written = readEntry(ask, desk);
    const all = payeesOf(desk.store);
    const place = placeOf(desk, ask.id);
    all[place] = { ...written, id: String(ask.id) };
    return {};
  },

  removeProductRecently({ id }, desk) {
    payeesOf(desk.store).splice(placeOf(desk, id), 1);
    return {};
  },

  updateProductRecently({ header, productCode, inputValue, saveStatus, providerName, billType }, desk) {
    const isOrder = saveStatus === "SO";
    keepPayee(desk, productCode, unEscape(inputValue), {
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

  checkExistStandingOrder({ productCode, inputValue }, desk) {
    if (!canPayByItself(productCode)) throw new Refusal("404", "Not found");
    const saved = find(desk, productCode, unEscape(inputValue))?.saveStatus;
    return { saveStatus: saved === "SO" ? "C_SO" : saved === "RD" ? "C_RD" : "P_SO" };
  },

  addFavouriteProduct({ favouriteProduct }, desk) {
    desk.checkSignature();
    favouritesOf(desk.store).add(favouriteProduct.providerCode);
    return {};
  },
};

/** Keeps whom a service has paid to: once, as it was last said. */
export function keepPayee(desk: Desk, productCode: string, inputValue: string, about: Partial<Payee>): void {
  const known = find(desk, productCode, inputValue);
  if (known) Object.assign(known, about);
  else payeesOf(desk.store).push(entry(productCode, inputValue, about));
}

export const isInBook = (desk: Desk, providerCode: string, inputValue: string): boolean =>
  Boolean(find(desk, providerCode, inputValue));

const find = (desk: Desk, productCode: string, inputValue: string) =>
  payeesOf(desk.store).find((one) => one.productCode === productCode && one.inputValue === inputValue);

function placeOf(desk: Desk, id: unknown): number {
  const place = payeesOf(desk.store).findIndex((one) => one.id === String(id));
  if (place < 0) throw new Refusal("ZLV-5012", desk.say("Không tìm thấy danh bạ.", "There is no such contact."));
  return place;
}

/** What moves money must say from where. Without a source that is the wallet. */
function readEntry(ask: EntryRequest, desk: Desk): Omit<Payee, "id"> {
  const { header, productCode, saveStatus, accountEwallet, scheduleType, lastValue, transferAmount, transferDay } = ask;
  desk.checkSignature(ask.inputValue, saveStatus, accountEwallet);
  const isBill = tabOf({ productCode }) === "TT" && productCode !== CARD_REPAYMENT;
  if (isBill && saveStatus !== "S" && !canPayByItself(productCode)) {
    throw new Refusal(
      "ZLV-5013",
      desk.say("Dịch vụ không hỗ trợ Ủy thác thanh toán.", "This service can't be paid automatically."),
    );
  }
  const isPaid = saveStatus === "SO" || saveStatus === "CO";
  const fromWallet = { sourceType: "COREPN", sourceValue: desk.store.customer.userName };
  const source = accountEwallet ? { sourceType: header.sourceType, sourceValue: accountEwallet } : fromWallet;
  return {
    productCode,
    inputValue: unEscape(ask.inputValue),
    objectValue: unEscape(ask.objectValue),
    benefitBankId: ask.benefitBankid,
    message: unEscape(ask.message),
    saveStatus,
    scheduleType,
    lastValue,
    transferAmount,
    transferDay,
    ...(isPaid && source),
  };
}

const tabOf = ({ productCode }: Pick<Payee, "productCode">): Tab => (/^CT/.test(productCode) ? "CT" : "TT");

function withNames(payee: Payee, desk: Desk): BookEntry {
  const { say } = desk;
  const { categoryCode, ...known } = payee;
  const transfer = transferNames(payee.productCode, desk);
  if (transfer) return { ...known, ...transfer, bankName: bankName(payee.benefitBankId) };
  if (payee.productCode === CARD_REPAYMENT) {
    return {
      ...known,
      productName: say("Thanh toán thẻ tín dụng", "Credit card repayment"),
      inputType: say("Số thẻ", "Card number"),
    };
  }
  const company = companyOf(payee);
  const [vi, en] = CODES[company?.categories[0] ?? ""] ?? ["Mã khách hàng", "Customer code"];
  const { providerCode, providerName, billType } = company ?? payee;
  return {
    ...known,
    productName: providerName,
    // The company's own code, beside that of its service
    providerCode: providerCode && `${providerCode}_CO`,
    providerName,
    billType,
    inputType: say(vi, en),
  };
}

const CODES: Record<string, [vi: string, en: string]> = {
  D_PAYBILL_POSTPAID: ["Số điện thoại", "Phone number"],
  D_PAYBILL_TRAIN_TICKET: ["Mã đặt chỗ", "Booking code"],
  D_PAYBILL_SECURITIES: ["Số tài khoản", "Account number"],
};

const companyOf = ({ productCode }: Payee) => COMPANIES.find(({ providerCode }) => providerCode === productCode);

/** What a customer has saved for a service, as native's picker hands it over. */
export function savedFor(all: Payee[], categoryCode: string) {
  const belongs = (payee: Payee) =>
    payee.categoryCode ? payee.categoryCode === categoryCode : companyOf(payee)?.categories.includes(categoryCode);
  return all.filter(belongs).map((payee) => {
    const {
      providerCode = payee.productCode,
      providerName,
      billType,
      addFavourite,
    }: Partial<Company> = companyOf(payee) ?? payee;
    return { providerCode, providerName, inputValue: payee.inputValue, billType, addFavourite };
  });
}
