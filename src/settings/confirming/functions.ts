import type { OneOrMany } from "../../core/values.ts";

/** How payments are confirmed: "S" by an OTP in a text message, "O" by one from the bank's soft-token app "QVB OTP". */
export type ConfirmingMethod = "S" | "O";

export interface AmountChoice {
  otpAmountName?: string;
  /** In đồng. "0": every payment; "OTHER": an amount that the customer types. */
  otpAmountValue?: string | number;
}

/** How the customer confirms payments, and what else they may choose. */
export interface ConfirmingSettings {
  /** A `ConfirmingMethod`. With "D" or nothing, the bank decides. */
  verifyTransApp?: string;
  /** From this amount on, the bank always wants an OTP by text message. The customer can't choose a higher threshold. */
  maxOtpAmount?: string | number;
  /** "N" or "C": not registered; "W" or "E": registered, not active; "A": active. */
  softOtpStatus?: string;
  otpAmounts?: OneOrMany<AmountChoice>;
  /** The amount from which payments need an OTP now. */
  otpAmountDefault?: AmountChoice | "";
  /** The payments for which an OTP costs a fee. */
  productFeeNames?: OneOrMany<string>;
  /** What an OTP costs: a text with formatting. */
  productFeeMsg?: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getVerifyTransInfo: { request: { header: { categoryCode: string } }; answer: ConfirmingSettings };
    changeVerifyTrans: {
      request: { header: { categoryCode: string }; verifyTrans: ConfirmingMethod; verifyTransAmount: string };
      answer: { otpId?: string; otpStatus?: string | number; transId?: string };
    };
    confirmVerifyTrans: {
      request: { header: { categoryCode: string }; otp: string | null; otpId?: string };
      answer: { verifyTrans?: string; verifyTransAmount?: string | number };
    };
  }
}
