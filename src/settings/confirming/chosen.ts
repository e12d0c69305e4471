import type { Visit } from "../../backend/visit.ts";
import type { ConfirmingMethod } from "./functions.ts";

/** The `threshold` of a customer who types an amount of their own. */
export const OTHER_AMOUNT = "OTHER";

/** What the customer has chosen on the page so far, and what applied before. */
export interface ConfirmingChoice {
  visit: Visit;
  categoryCode: string;
  /** The bank's letter for how payments are confirmed now. */
  inForce: string;
  /** The chosen method. Undefined while neither switch is on. */
  method?: ConfirmingMethod;
  /** The chosen amount from which an OTP is needed, in đồng, or `OTHER_AMOUNT`. */
  threshold: string;
  /** The threshold when the page opened. */
  before?: string | number;
  /** The highest threshold that the bank allows. */
  most: number;
  /** The bank's letter for the state of the customer's soft token, as in `softOtpStatus`. */
  softToken: string;
  /** The timer that checks a typed amount. */
  check?: number;
}
