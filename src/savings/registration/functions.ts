import type { Branch, Province } from "../../customer/branches.ts";
import type { CoreCustomer, CustomerFile } from "../../customer/customerFile.ts";

/** Returns the registration form's initial fields. Send them to ask for branches, and again with the customer's entries filled in. */
export function makeRegistrationScreenFields({ customer = {}, branchCode = "" }: CustomerFile, provinces: Province[]) {
  const { customerId: custId, customerNo, custTypeId, placeId = "", province } = customer;
  const { uniqueId, uniqueIdName, uniqueValue, uniqueImageFront, uniqueImageBack, sign1, sign2 } = customer;
  return {
    ...{ custId, custNo: customerNo, customerNo, custTypeId, placeId, province, branchCode, customer },
    ...{ uniqueId, uniqueIdName, uniqueValue, uniqueImageFront, uniqueImageBack, sign1, sign2 },
    listProvince: provinces,
    branches: [] as Branch[],
    // True for each new photo
    ...{ choosecmt_truoc: false, choosecmt_sau: false, choosesign_1: false, choosesign_2: false },
  };
}

export type RegistrationScreenFields = ReturnType<typeof makeRegistrationScreenFields>;

/** A customer's registration with the bank: the fields of the form as it opened, and what the customer has entered. */
export interface Registration extends Omit<RegistrationScreenFields, "uniqueId" | "uniqueValue"> {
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
  termConditionCreateCif: boolean;
  [more: string]: unknown;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Photos are sent as Base64 texts. Those that the bank has already are sent back unchanged. */
    createCIFBank: { request: Registration; answer: { cifNo?: string; branchCode?: string; coreCustomer?: CoreCustomer } };
  }
}
