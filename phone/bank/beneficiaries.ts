import type { Bank, TransferProduct } from "../../src/book/functions.ts";
import { CUSTOMERS } from "./customers.ts";
import { type Handlers, Refusal } from "./desk.ts";

/** The kinds of transfer, each with what its number is called. */
export const TRANSFERS: (TransferProduct & { vi: string; en: string })[] = [
  { productCode: "CT", productName: "Chuyển tiền Ví - Ví Pennivo", vi: "Số điện thoại/Số TK Ví", en: "Phone/wallet number" },
  { productCode: "CTB", productName: "Chuyển tiền đến TK Ngân hàng Quorvane", vi: "Số tài khoản", en: "Account number" },
  {
    productCode: "CT_OTHER_B_BY_ACC",
    productName: "Chuyển tiền đến TK Ngân hàng khác",
    vi: "Số tài khoản",
    en: "Account number",
  },
  { productCode: "CT_OTHER_B_BYCARD", productName: "Chuyển tiền sang Thẻ Ngân hàng khác", vi: "Số thẻ", en: "Card number" },
];

const BANKS: Bank[] = [
  { benefitBankId: "970401", benefitBankName: "Ngân hàng Sông Lam (SLB)" },
  { benefitBankId: "970407", benefitBankName: "Ngân hàng Thương mại Trường Giang (TGB)" },
  { benefitBankId: "970412", benefitBankName: "Ngân hàng Hải Vân" },
];

export const bankName = (id?: string): string | undefined =>
  BANKS.find(({ benefitBankId }) => benefitBankId === id)?.benefitBankName;

/** Who can be transferred to. `at` is the bank; wallets and accounts of this bank have none. */
const PEOPLE: { kind: string; number: string; name: string; at?: string }[] = [
  ...CUSTOMERS.flatMap(({ userName, bankAccount, name }) => [
    { kind: "CT", number: userName, name: inCapitals(name) },
    { kind: "CTB", number: bankAccount ?? "", name: inCapitals(name) },
  ]),
  { kind: "CT", number: "0905111222", name: "PHAM NGOC LAN" },
  { kind: "CT", number: "0977010203", name: "HOANG THI THU" },
  { kind: "CTB", number: "100200300777", name: "LE TIEN DUNG" },
  { kind: "CT_OTHER_B_BY_ACC", number: "19035512345678", name: "DO THI HANH", at: "970407" },
  { kind: "CT_OTHER_B_BY_ACC", number: "0451000223344", name: "VO ANH TUAN", at: "970401" },
  { kind: "CT_OTHER_B_BYCARD", number: "9704120088776655", name: "HOANG THI THU", at: "970412" },
];

export const beneficiaries: Handlers<"getProduct" | "getRecentlyBankList" | "validateInputValue"> = {
  getProduct: () => ({ listproduct: TRANSFERS.map(({ productCode, productName }) => ({ productCode, productName })) }),

  getRecentlyBankList: () => ({ listIbftBank: BANKS }),

  validateInputValue({ header, inputValue, bankCode }, desk) {
    const kind = header.productCode.replace(/_C[BC]$/, "");
    const found = PEOPLE.find((one) => one.kind === kind && one.number === inputValue && (!bankCode || one.at === bankCode));
    if (found) return { objectName: found.name, bankName: bankName(found.at), bankCode: found.at };
    throw new Refusal("ZLV-5015", desk.say("Số này không tồn tại.", "There is no such number."));
  },
};

function inCapitals(name: string): string {
  return name.toUpperCase().replaceAll("Đ", "D").normalize("NFD").replace(/\p{M}/gu, "");
}
