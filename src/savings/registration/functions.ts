import type { CoreCustomer } from "../../customer/file.ts";

/** What the customer has filled in, beside what the bank knew. */
export interface Registration {
  customerName: string;
  /** "1" an identity card, "2" a passport, "3" a business licence. */
  uniqueId: string;
  uniqueValue: string;
  issueDate: string;
  issuePlace: string;
  birthDate: string;
  dob: string;
  /** "1" is a man. */
  gender: string;
  email: string;
  addressLine: string;
  mobilePhone: string;
  addressCity: string;
  placeId: string;
  branchCode: string;
  /** The customer's consent. */
  termConditionCreateCif: boolean;
  [more: string]: unknown;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Photos travel as Base64 texts, those that the bank has already as it gave them. */
    createCIFBank: {
      ask: Registration;
      answer: { cifNo?: string; branchCode?: string; coreCustomer?: CoreCustomer };
    };
  }
}
