import type { Visit } from "../../backend/visit.ts";
import type { ConfirmingMethod } from "./functions.ts";

/** The `threshold` of a customer who types an amount of their own. */
export const OTHER_AMOUNT = "OTHER";

/** What the customer has chosen on the page so far, and what applies until they save it. */
export interface ConfirmingForm {
  visit: Visit;
  categoryCode: string;
  /** The bank's letter for how payments are confirmed now, as in `verifyTransApp`. */
  currentMethod: string;
  /** The chosen method. Undefined while neither switch is on. */
  method?: ConfirmingMethod;
  /** The chosen amount from which an OTP is needed, in đồng, or `OTHER_AMOUNT`. */
  threshold: string;
  currentThreshold?: string | number;
  /** The highest threshold that the bank allows. */
  maxAmount: number;
  /** The bank's letter for the state of the customer's soft token, as in `softOtpStatus`. */
  softOtpStatus: string;
  /** The timer that checks a typed amount. */
  checkTimer?: number;
}
