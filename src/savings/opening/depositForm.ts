import type { Visit } from "../../backend/visit.ts";
import type { CustomerFile } from "../../customer/customerFile.ts";
import type { NewDeposit, TermOffer } from "../functions.ts";

/** What differs between the forms for a new term deposit and a new savings pot. The first four fields are page ids. */
export interface Product {
  formPage: string;
  termsPage: string;
  confirmationPage: string;
  receiptPage: string;
  formTitle: string;
  confirmationTitle: string;
  /** Heading over the facts of the confirmation. */
  heading?: string;
  conditionsUrl: string;
  productCode?: string;
  /** "ST" for a term deposit, "GG" for a pot. */
  savingsCreateType: string;
  showsIdentity?: boolean;
  readAmount(answer: NewDeposit): unknown;
}

/** The state of the form for a new deposit. */
export interface DepositForm {
  product: Product;
  visit: Visit;
  categoryCode: string;
  customerFile: CustomerFile;
  minimumAmount?: number;
  termOffers: TermOffer[];
  /** When the interest is paid: "CK" at the end, "DK" in advance, "MK" monthly, "QK" quarterly. */
  interestPayment: string;
  /** The bank's product code for the chosen term. */
  accountClass: string;
  /** What the customer has chosen for the end of the term, as an index of `ROLLOVERS` in form.ts. */
  rollover: number;
}

/** Returns the state in which the form for a new deposit opens: without terms, and with interest paid at the end. */
export const makeDepositForm = (
  fields: Pick<DepositForm, "product" | "visit" | "categoryCode" | "customerFile">,
): DepositForm => ({ ...fields, termOffers: [], interestPayment: "CK", accountClass: "", rollover: 0 });
