import type { Visit } from "../backend/visit.ts";
import { type Many, toArrayObject } from "../core/values.ts";
import { user } from "../session/user.ts";
import { type CustomerFields, makeCustomerFields } from "./asker.ts";

export interface Province {
  /** The province's code, under either name. */
  province?: string;
  areaCode?: string;
  provinceName?: string;
  /** The id by which the province's branches are requested. */
  placeId?: string;
}

export interface Branch {
  branchCode?: string;
  branchName?: string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListArea: {
      request: { areaCode: ""; areaType: "P"; centerId: null; parentCode: null; placeId: null };
      answer: { listProvince?: Many<Province> };
    };
    getBranches: {
      request: CustomerFields & { placeId: string; customerNo: unknown; [held: string]: unknown };
      answer: { branches?: Many<Branch> };
    };
  }
}

/** Asks the bank for the country's provinces. */
export function askProvinces(visit: Visit, done: (provinces: Province[]) => void): void {
  visit.ask(
    "getListArea",
    { areaCode: "", areaType: "P", centerId: null, parentCode: null, placeId: null },
    { done: ({ listProvince }) => done(toArrayObject(listProvince)) },
  );
}

/** A province, with all other fields of the form. They go into the request as they are. */
interface Place {
  placeId?: string;
  province?: string;
  [held: string]: unknown;
}

/**
 * Asks for the bank's branches in a province. The place's other fields go along. If the customer
 * chooses another province meanwhile, the earlier answer is dropped.
 */
export function askBranches(visit: Visit, { placeId = "", ...held }: Place, done: (branches: Branch[]) => void): void {
  visit.ask(
    "getBranches",
    { ...makeCustomerFields(), customerNo: user().customer.customerNo, ...held, placeId },
    { about: "branches", done: ({ branches }) => done(toArrayObject(branches)) },
  );
}
