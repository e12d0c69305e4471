import type { Visit } from "../../backend/visit.ts";
import type { CustomerFile } from "../../customer/file.ts";
import type { OpenedDeposit, Rate } from "../functions.ts";

/** What makes the opening of one kind of deposit differ from another. The road from the form to the receipt is the same. */
export interface Product {
  form: string;
  terms: string;
  confirmation: string;
  result: string;
  formTitle: string;
  confirmationTitle: string;
  /** Over the rows of the confirmation. */
  heading?: string;
  /** Address of the bank's terms. */
  conditions: string;
  productCode?: string;
  /** "ST" for a term deposit, "GG" for a pot. */
  savingsCreateType: string;
  /** Whether the confirmation names the customer's identity document. */
  showsPapers?: boolean;
  /** Where the bank's answers say what is on it. */
  amountIn(opened: OpenedDeposit): unknown;
}

/** One opening: new each time the service is entered. */
export interface Opening {
  product: Product;
  visit: Visit;
  categoryCode: string;
  file: CustomerFile;
  /** The smallest amount, where the bank says it. */
  minimum?: number;
  /** The terms that the bank offers to the account on the page. */
  rates: Rate[];
  /** When the interest is paid: "CK" at the end, "DK" in advance, "MK" monthly, "QK" quarterly. */
  method: string;
  /** The product that stands for the chosen term. */
  accountClass: string;
}

export const newOpening = (given: Pick<Opening, "product" | "visit" | "categoryCode" | "file">): Opening => ({
  ...given,
  rates: [],
  method: "CK",
  accountClass: "",
});
