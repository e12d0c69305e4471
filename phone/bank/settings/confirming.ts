import type { RequestContext } from "../context.ts";
import { perCustomer } from "../store.ts";

/** The bank's record of how a customer wants to confirm payments. */
export interface ConfirmingRecord {
  /** Where the OTP comes from: a text message ("S"), the soft token ("O"), or as the bank decides ("D"). */
  method: "S" | "O" | "D";
  /** The smallest amount that needs an OTP. */
  from: number;
  /** Whether the soft token is not registered ("N"), registered ("W") or active ("A"). */
  softToken: "N" | "W" | "A";
}

/** From this amount on, the OTP always comes by text message. */
export const SMS_OTP_FROM = 5_000_000;

/** Returns the record of how a customer wants to confirm payments. To change the setting, change the record. */
export const confirmingRecordOf = perCustomer<ConfirmingRecord>(({ customer }) =>
  customer.barred ? { method: "D", from: SMS_OTP_FROM, softToken: "N" } : { method: "S", from: 0, softToken: "N" },
);

/** What a payment needs, as in `otpStatus`: no OTP ("0"), one by text message ("2") or one from the soft token ("4"). */
export type OtpStatus = "0" | "2" | "4";

/** Returns which OTP the customer needs for a payment of this amount, if any. */
export function otpStatusFor(context: RequestContext, amount: number): OtpStatus {
  const { method, from } = confirmingRecordOf(context.store);
  if (amount < from) return "0";
  return method === "O" && amount < SMS_OTP_FROM ? "4" : "2";
}
