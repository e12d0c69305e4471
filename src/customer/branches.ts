import type { Visit } from "../backend/visit.ts";
import { type OneOrMany, toArray } from "../core/values.ts";
import { user } from "../session/user.ts";
import { type CustomerFields, makeCustomerFields } from "./customerFields.ts";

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
      answer: { listProvince?: OneOrMany<Province> };
    };
    getBranches: {
      request: CustomerFields & { placeId: string; customerNo: unknown; [screenField: string]: unknown };
      answer: { branches?: OneOrMany<Branch> };
    };
  }
}

/** Asks the bank for the country's provinces. */
export function fetchProvinces(visit: Visit, done: (provinces: Province[]) => void): void {
  visit.ask(
    "getListArea",
    { areaCode: "", areaType: "P", centerId: null, parentCode: null, placeId: null },
    { done: ({ listProvince }) => done(toArray(listProvince)) },
  );
}

/** The province, with the screen fields that the bank expects in the request. */
interface Place {
  placeId?: string;
  province?: string;
  [screenField: string]: unknown;
}

/**
 * Asks the bank for its branches in the province `placeId`. The bank also expects the `screenFields` of the form that asks, such as those
 * that `makeRegistrationScreenFields` returns.
 */
export function fetchBranches(visit: Visit, { placeId = "", ...screenFields }: Place, done: (branches: Branch[]) => void): void {
  visit.ask(
    "getBranches",
    { ...makeCustomerFields(), customerNo: user().customer.customerNo, ...screenFields, placeId },
    { topic: "branches", done: ({ branches }) => done(toArray(branches)) },
  );
}
