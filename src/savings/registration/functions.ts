import type { Branch, Province } from "../../customer/branches.ts";
import type { CoreCustomer, CustomerFile } from "../../customer/file.ts";

/** Returns what the registration form holds when it opens. The bank wants it when asked for its branches, and with the registration. */
export function initialFormState({ customer = {}, branchCode = "" }: CustomerFile, listProvince: Province[]) {
  const { customerId: custId, customerNo, custTypeId, placeId = "", province } = customer;
  const { uniqueId, uniqueIdName, uniqueValue, uniqueImageFront, uniqueImageBack, sign1, sign2 } = customer;
  return {
    ...{ custId, custNo: customerNo, customerNo, custTypeId, placeId, province, branchCode, customer },
    ...{ uniqueId, uniqueIdName, uniqueValue, uniqueImageFront, uniqueImageBack, sign1, sign2 },
    listProvince,
    branches: [] as Branch[],
    // True for each new photo
    ...{ choosecmt_truoc: false, choosecmt_sau: false, choosesign_1: false, choosesign_2: false },
  };
}

export type FormState = ReturnType<typeof initialFormState>;

/** A registration with the bank: what the form held when it opened, and what the customer has filled in. */
export interface Registration extends Omit<FormState, "uniqueId" | "uniqueValue"> {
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
    /** Photos are sent as Base64 texts. Those that the bank has already go back as they came. */
    createCIFBank: {
      request: Registration;
      answer: { cifNo?: string; branchCode?: string; coreCustomer?: CoreCustomer };
    };
  }
}
