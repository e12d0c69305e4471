import type { Desk } from "../desk.ts";
import { part } from "../store.ts";

/** How a customer confirms payments. */
export interface Confirming {
  /** A code by text message, one of the soft token, or whatever the bank thinks best. */
  method: "S" | "O" | "D";
  /** The least amount that takes a code. */
  from: number;
  /** Not registered, registered, or active. */
  softToken: "N" | "W" | "A";
}

/** From here on it is always a text message. */
export const MOST = 5_000_000;

export const confirmingOf = part<Confirming>(({ customer }) =>
  customer.barred ? { method: "D", from: MOST, softToken: "N" } : { method: "S", from: 0, softToken: "N" },
);

/** What confirms a payment, as the OTP step of the app knows it: nothing, a text message, or the soft token. */
export type Code = "0" | "2" | "4";

/** What confirms a payment of that much, as the customer has chosen. */
export function codeFor(desk: Desk, amount: number): Code {
  const { method, from } = confirmingOf(desk.store);
  if (amount < from) return "0";
  return method === "O" && amount < MOST ? "4" : "2";
}
