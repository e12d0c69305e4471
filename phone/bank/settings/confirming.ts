import type { Desk } from "../desk.ts";
import { perCustomer } from "../store.ts";

/** How a customer has chosen to confirm payments. */
export interface ConfirmationSettings {
  /** How the code comes: by text message, from the soft token, or as the bank thinks best. */
  method: "S" | "O" | "D";
  /** The least amount that needs a code. */
  from: number;
  /** The soft token is not registered, registered or active. */
  softToken: "N" | "W" | "A";
}

/** From this amount on the code always comes by text message. */
export const CODE_BY_SMS_FROM = 5_000_000;

/** Returns how a customer has chosen to confirm payments. The settings page changes this record. */
export const confirmationSettingsOf = perCustomer<ConfirmationSettings>(({ customer }) =>
  customer.barred ? { method: "D", from: CODE_BY_SMS_FROM, softToken: "N" } : { method: "S", from: 0, softToken: "N" },
);

/** What confirms a payment, as `otpStatus` says it: nothing, a text message or the soft token. */
export type OtpStatus = "0" | "2" | "4";

/** Returns what the customer needs to confirm a payment of this amount. */
export function otpStatusFor(desk: Desk, amount: number): OtpStatus {
  const { method, from } = confirmationSettingsOf(desk.store);
  if (amount < from) return "0";
  return method === "O" && amount < CODE_BY_SMS_FROM ? "4" : "2";
}
