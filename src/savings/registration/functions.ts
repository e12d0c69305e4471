import type { Branch, Province } from "../../customer/branches.ts";
import type { CoreCustomer, CustomerFile } from "../../customer/file.ts";

/** What the form holds as it opens. The bank is sent it when it is asked for its branches, and again with what is filled in. */
export function heldAtFirst({ customer = {}, branchCode = "" }: CustomerFile, listProvince: Province[]) {
  const { customerId: custId, customerNo, custTypeId, placeId = "", province } = customer;
  const { uniqueId, uniqueIdName, uniqueValue, uniqueImageFront, uniqueImageBack, sign1, sign2 } = customer;
  return {
    ...{ custId, custNo: customerNo, customerNo, custTypeId, placeId, province, branchCode, customer },
    ...{ uniqueId, uniqueIdName, uniqueValue, uniqueImageFront, uniqueImageBack, sign1, sign2 },
    listProvince,
    branches: [] as Branch[],
    // Which photos are new
    ...{ choosecmt_truoc: false, choosecmt_sau: false, choosesign_1: false, choosesign_2: false },
  };
}

export type Held = ReturnType<typeof heldAtFirst>;

/** With what the customer has filled in. */
export interface Registration extends Omit<Held, "uniqueId" | "uniqueValue"> {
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
