import type { Visit } from "../../backend/visit.ts";
import type { CustomerFile } from "../../customer/file.ts";
import type { OpenedDeposit, Rate } from "../functions.ts";

/** What differs between the forms for a term deposit and a savings pot. The first four fields are page ids. */
export interface Product {
  form: string;
  terms: string;
  confirmation: string;
  result: string;
  formTitle: string;
  confirmationTitle: string;
  /** Heading over the facts of the confirmation. */
  heading?: string;
  /** Address of the bank's terms and conditions. */
  conditions: string;
  productCode?: string;
  /** "ST" for a term deposit, "GG" for a pot. */
  savingsCreateType: string;
  /** True if the confirmation shows the customer's identity document. */
  showsPapers?: boolean;
  /** Returns the deposited amount from an answer of the bank. */
  amountIn(opened: OpenedDeposit): unknown;
}

/** The state of one form for a new deposit. */
export interface Opening {
  product: Product;
  visit: Visit;
  categoryCode: string;
  file: CustomerFile;
  /** The smallest amount, if the bank names one. */
  minimum?: number;
  /** The terms that the bank offers for the chosen source. */
  rates: Rate[];
  /** When the interest is paid: "CK" at the end, "DK" in advance, "MK" monthly, "QK" quarterly. */
  method: string;
  /** The bank's product code for the chosen term. */
  accountClass: string;
}

export const makeOpening = (given: Pick<Opening, "product" | "visit" | "categoryCode" | "file">): Opening => ({
  ...given,
  rates: [],
  method: "CK",
  accountClass: "",
});
