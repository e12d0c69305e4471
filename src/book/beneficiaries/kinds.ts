import type { TextKey } from "../../texts/keys.ts";
import type { Bank, TransferProduct } from "../functions.ts";

/** Where money can be transferred to, and what the customer reads about its number. */
export interface BeneficiaryKind {
  label: TextKey;
  placeholder: TextKey;
  /** At the look-up for a new entry, at that for one that is changed, and when either is saved. */
  missing: [atAdding: TextKey, atChanging: TextKey, atSave: TextKey];
  invalid: TextKey;
  /** Whose bank the customer names. That of a card is found with its holder. */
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

/** The kind's own code: the bank has two more for each, for the same transfer. */
export const baseOf = (productCode = ""): string => productCode.replace(/_C[BC]$/, "");

export function kindOf({ productCode }: Partial<TransferProduct>): BeneficiaryKind | undefined {
  const code = baseOf(productCode);
  return Object.hasOwn(KINDS, code) ? KINDS[code] : undefined;
}

/** A kind of transfer in few words: "Chuyển tiền đến TK Ngân hàng khác" is "TK NH khác". */
export function shortName({ productName = "" }: TransferProduct): string {
  const plain = productName.replace("Chuyển tiền Ví -", "").replace("Chuyển tiền sang", "");
  return plain.replace("Chuyển tiền đến TK", "TK").replace("Ngân hàng", "NH").trim();
}

/** "Ngân hàng Sông Lam (SLB)" is found by its letters: "SLB - Ngân hàng Sông Lam". One without a name goes by its id. */
export function nameOfBank({ benefitBankId = "", benefitBankName = "" }: Partial<Bank>): string {
  const [name, letters] = benefitBankName.split("(");
  return letters ? `${letters.replace(")", "")} - ${name}` : benefitBankName || benefitBankId;
}
