import type { Visit } from "../../backend/visit.ts";
import type { Method } from "./functions.ts";

/** The threshold of somebody who types the amount. */
export const OTHER = "OTHER";

/** What the customer has set on the page so far. */
export interface Chosen {
  visit: Visit;
  categoryCode: string;
  /** The bank's letter for how payments are confirmed until that changes. */
  inForce: string;
  /** Nothing while neither switch is on. */
  method?: Method;
  /** The least amount that takes a code, or `OTHER`. */
  threshold: string;
  /** What it was when the page opened. */
  before?: string | number;
  /** The most that this may be. */
  most: number;
  /** The bank's letter for how far the customer has come with the soft token. */
  softToken: string;
  /** The check of a typed amount, until it runs. */
  check?: number;
}
