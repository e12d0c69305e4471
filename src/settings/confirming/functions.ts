import type { Many } from "../../core/values.ts";

/** By a code in a text message, or by one of the bank's soft-token app "QVB OTP". */
export type Method = "S" | "O";

export interface AmountChoice {
  otpAmountName?: string;
  /** In đồng; "0" for every payment, "OTHER" for an amount to type. */
  otpAmountValue?: string | number;
}

/** How the customer confirms payments, and what else they may choose. */
export interface ConfirmingSettings {
  /** A `Method`; "D" or nothing leaves it to the bank. */
  verifyTransApp?: string;
  /** From this amount on the bank always sends a text message. */
  maxOtpAmount?: string | number;
  /** "N" or "C": not registered; "W" or "E": registered, not active; "A": active. */
  softOtpStatus?: string;
  otpAmounts?: Many<AmountChoice>;
  otpAmountDefault?: AmountChoice | "";
  /** Payments whose codes cost something, and what they cost: a text with formatting. */
  productFeeNames?: Many<string>;
  productFeeMsg?: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getVerifyTransInfo: { ask: { header: { categoryCode: string } }; answer: ConfirmingSettings };
    changeVerifyTrans: {
      ask: { header: { categoryCode: string }; verifyTrans: Method; verifyTransAmount: string };
      answer: { otpId?: string; otpStatus?: string | number; transId?: string };
    };
    confirmVerifyTrans: {
      ask: { header: { categoryCode: string }; otp: string | null; otpId?: string };
      answer: { verifyTrans?: string; verifyTransAmount?: string | number };
    };
  }
}
