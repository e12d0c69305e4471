import type { TextKey } from "../../texts/keys.ts";
import type { Bank, TransferProduct } from "../functions.ts";

/** A kind of number that money can be transferred to, with the texts about it. */
export interface BeneficiaryKind {
  label: TextKey;
  placeholder: TextKey;
  /** The texts when the number is missing: at the look-up for a new entry, at the look-up for a changed one, and when either is saved. */
  missing: [atAdding: TextKey, atChanging: TextKey, atSave: TextKey];
  invalid: TextKey;
  /** "picked": the customer chooses the bank. "found": the bank of a card is found with its holder. */
  bank?: "picked" | "found";
}

const KINDS: Record<string, BeneficiaryKind> = {
  CT: {
    label: "auto_payment.account_ewallet",
    placeholder: "auto_payment.placeholder_TKV",
    missing: ["auto_payment.nullPhone_accountVi", "auto_payment.importPhoneNull", "auto_payment.phoneNull"],
    invalid: "auto_payment.phoneFalse",
  },
  CTB: {
    label: "auto_payment.acc_no",
    placeholder: "auto_payment.acc_no_holder",
    missing: ["auto_payment.accountBankNull", "auto_payment.accountBankMRVNull", "auto_payment.accountBankMRVNull"],
    invalid: "auto_payment.accountBankFalse",
  },
  CT_OTHER_B_BY_ACC: {
    label: "auto_payment.acc_no",
    placeholder: "auto_payment.placeholder_numACC",
    missing: ["auto_payment.accountAllBankNull", "auto_payment.accountAllBankNull", "auto_payment.accountAllBankNull"],
    invalid: "auto_payment.accountAllBankFalse",
    bank: "picked",
  },
  CT_OTHER_B_BYCARD: {
    label: "auto_payment.card_no",
    placeholder: "auto_payment.placeholder_card",
    missing: ["auto_payment.numberCardNull", "auto_payment.cardATMNull", "auto_payment.cardATMNull"],
    invalid: "auto_payment.numberCardFalse",
    bank: "found",
  },
};

/** Returns the main code of a kind of transfer. The bank has two more for each, which end in "_CB" and "_CC". */
export const baseCodeOf = (productCode = ""): string => productCode.replace(/_C[BC]$/, "");

/** Returns what the app knows about a kind of transfer, or undefined if it doesn't know it. */
export function beneficiaryKindOf({ productCode }: Partial<TransferProduct>): BeneficiaryKind | undefined {
  const code = baseCodeOf(productCode);
  return Object.hasOwn(KINDS, code) ? KINDS[code] : undefined;
}

/** Returns a short name for a kind of transfer: "TK NH khác" for "Chuyển tiền đến TK Ngân hàng khác". */
export function shortProductName({ productName = "" }: TransferProduct): string {
  const plain = productName.replace("Chuyển tiền Ví -", "").replace("Chuyển tiền sang", "");
  return plain.replace("Chuyển tiền đến TK", "TK").replace("Ngân hàng", "NH").trim();
}

/** Returns a bank's name with its abbreviation first, as "SLB - Ngân hàng Sông Lam", or its id if it has no name. */
export function bankLabel({ benefitBankId = "", benefitBankName = "" }: Partial<Bank>): string {
  const [name, letters] = benefitBankName.split("(");
  return letters ? `${letters.replace(")", "")} - ${name}` : benefitBankName || benefitBankId;
}
