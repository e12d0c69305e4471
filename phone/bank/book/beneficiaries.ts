import type { Bank } from "../../../src/book/functions.ts";
import { checkFields } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { CUSTOMERS } from "../customers.ts";

/** The kinds of transfer, each with its name and what the beneficiary's number is called. */
const TRANSFERS: Record<string, { name: [vi: string, en: string]; number: [vi: string, en: string] }> = {
  CT: { name: ["Chuyển tiền Ví - Ví Pennivo", "To a Pennivo wallet"], number: ["Số điện thoại/Số TK Ví", "Phone/wallet number"] },
  CTB: { name: ["Chuyển tiền đến TK Ngân hàng Quorvane", "To a Quorvane account"], number: ["Số tài khoản", "Account number"] },
  CT_OTHER_B_BY_ACC: {
    name: ["Chuyển tiền đến TK Ngân hàng khác", "To an account at another bank"],
    number: ["Số tài khoản", "Account number"],
  },
  CT_OTHER_B_BYCARD: {
    name: ["Chuyển tiền sang Thẻ Ngân hàng khác", "To a card of another bank"],
    number: ["Số thẻ", "Card number"],
  },
};

/** Returns the kind of transfer for a product code, which may have an ending. */
const kindOf = (productCode: string): string => productCode.replace(/_C[BC]$/, "");

/** True if a product code is that of a kind of transfer. */
export const isTransfer = (productCode: string): boolean => kindOf(productCode) in TRANSFERS;

export const isAtOtherBank = (productCode: string): boolean => productCode.startsWith("CT_OTHER");

/** Returns the names of a kind of transfer and of the beneficiary's number, or undefined if the code isn't for a transfer. */
export function transferNames(productCode: string, { say }: RequestContext) {
  const transfer = TRANSFERS[kindOf(productCode)];
  return transfer && { productName: say(...transfer.name), inputType: say(...transfer.number) };
}

/** A bank that can't be chosen any more. Transfers to it that are in the book already go on. */
const CLOSED: Bank = { benefitBankId: "970499", benefitBankName: "Ngân hàng Bến Xưa (BXB)" };

const BANKS: Bank[] = [
  { benefitBankId: "970401", benefitBankName: "Ngân hàng Sông Lam (SLB)" },
  { benefitBankId: "970407", benefitBankName: "Ngân hàng Thương mại Trường Giang (TGB)" },
  { benefitBankId: "970412", benefitBankName: "Ngân hàng Hải Vân" },
];

export const bankName = (id?: string): string | undefined =>
  [...BANKS, CLOSED].find(({ benefitBankId }) => benefitBankId === id)?.benefitBankName;

/** The people who can get transfers. `bank` is missing for wallets and accounts at this bank. */
const PEOPLE: { kind: string; number: string; name: string; bank?: string }[] = [
  ...CUSTOMERS.flatMap(({ userName, bankAccount, name }) => [
    { kind: "CT", number: userName, name: inCapitals(name) },
    { kind: "CTB", number: bankAccount ?? "", name: inCapitals(name) },
  ]),
  { kind: "CT", number: "0905111222", name: "PHAM NGOC LAN" },
  { kind: "CT", number: "0977010203", name: "HOANG THI THU" },
  // A wallet's own number is shorter than a phone number
  { kind: "CT", number: "688000412", name: "HOANG THI THU" },
  { kind: "CTB", number: "100200300777", name: "LE TIEN DUNG" },
  { kind: "CTB", number: "HOALA888", name: "CTY HOA & LA" },
  { kind: "CT_OTHER_B_BY_ACC", number: "19035512345678", name: "DO THI HANH", bank: "970407" },
  { kind: "CT_OTHER_B_BY_ACC", number: "0451000223344", name: "VO ANH TUAN", bank: "970401" },
  { kind: "CT_OTHER_B_BY_ACC", number: "880066001122", name: "BUI THI SEN", bank: CLOSED.benefitBankId },
  { kind: "CT_OTHER_B_BYCARD", number: "9704120088776655", name: "HOANG THI THU", bank: "970412" },
  { kind: "CT_OTHER_B_BYCARD", number: "9704990011223344", name: "LE TIEN DUNG" },
];

const findPerson = (productCode: string, number: string, bank?: string) =>
  PEOPLE.find((person) => person.kind === kindOf(productCode) && person.number === number && person.bank === bank);

/** Returns the name of a number's holder. Only accounts and cards at other banks have a `bank`. */
export const holderOf = (productCode: string, number: string, bank?: string): string | undefined =>
  findPerson(productCode, number, bank || undefined)?.name;

/** The bank's functions for transfers: their kinds, the banks, and the holder of a number. */
export const beneficiaries: Handlers<"getProduct" | "getRecentlyBankList" | "validateInputValue"> = {
  getProduct: (_, { say }) => ({
    listproduct: [
      ...Object.entries(TRANSFERS).map(([productCode, { name }]) => ({ productCode, productName: say(...name) })),
      // The transaction book doesn't know this kind
      { productCode: "CT_QR", productName: say("Chuyển tiền bằng mã QR", "By QR code") },
    ],
  }),

  getRecentlyBankList({ header }, context) {
    checkFields(context, { productCode: needsBank(header.productCode) });
    return { listIbftBank: BANKS };
  },

  validateInputValue({ header, inputValue, bankCode }, context) {
    const { productCode } = header;
    checkFields(context, { bankCode: Boolean(bankCode) === needsBank(productCode) });
    const found = PEOPLE.find(
      ({ kind, number, bank }) => kind === kindOf(productCode) && number === inputValue && (!bankCode || bank === bankCode),
    );
    if (found) return { objectName: found.name, bankName: bankName(found.bank), bankCode: found.bank };
    // For an unknown wallet the bank answers with nothing
    if (kindOf(productCode) === "CT") return {};
    throw new Refusal("ZLV-5015", context.say("Số này không tồn tại.", "There is no such number."));
  },
};

/** True if the customer must choose the beneficiary's bank. The bank of a card is found by its number. */
const needsBank = (productCode: string): boolean => kindOf(productCode) === "CT_OTHER_B_BY_ACC";

function inCapitals(name: string): string {
  return name.toUpperCase().replaceAll("Đ", "D").normalize("NFD").replace(/\p{M}/gu, "");
}
