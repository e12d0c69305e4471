import type { TextKey } from "../../texts/keys.ts";
import type { Bank, TransferProduct } from "../functions.ts";

/** How the form asks for the beneficiary's number for a kind of transfer. */
export interface BeneficiaryKind {
  label: TextKey;
  placeholder: TextKey;
  /** The texts if the number is missing. The first two are shown when its holder is looked up, the third when the entry is saved. */
  missing: [atAdding: TextKey, atChanging: TextKey, atSave: TextKey];
  invalid: TextKey;
  /** How the bank of an account or card elsewhere is known: "picked" by the customer, or "found" together with the card's holder. */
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

/** Returns the main code of a kind of transfer, without the ending "_CB" or "_CC". */
export const baseCodeOf = (productCode = ""): string => productCode.replace(/_C[BC]$/, "");

/** Returns how the form asks for the beneficiary's number for a kind of transfer, or undefined if the app doesn't know that kind. */
export function beneficiaryKindOf({ productCode }: Partial<TransferProduct>): BeneficiaryKind | undefined {
  const code = baseCodeOf(productCode);
  return Object.hasOwn(KINDS, code) ? KINDS[code] : undefined;
}

/** Returns the name of a kind of transfer, shortened if possible: "TK NH khác" for "Chuyển tiền đến TK Ngân hàng khác". */
export function shortProductName({ productName = "" }: TransferProduct): string {
  const plain = productName.replace("Chuyển tiền Ví -", "").replace("Chuyển tiền sang", "");
  return plain.replace("Chuyển tiền đến TK", "TK").replace("Ngân hàng", "NH").trim();
}

/**
 * Returns a bank's name with the abbreviation moved to the front: "SLB - Ngân hàng Sông Lam" for "Ngân hàng Sông Lam (SLB)". A name without
 * an abbreviation stays as it is. If the bank has no name, returns its id.
 */
export function bankLabel({ benefitBankId = "", benefitBankName = "" }: Partial<Bank>): string {
  const [name, abbreviation] = benefitBankName.split("(");
  return abbreviation ? `${abbreviation.replace(")", "")} - ${name}` : benefitBankName || benefitBankId;
}
