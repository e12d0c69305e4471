import type { Visit } from "../backend/visit.ts";
import { state } from "../core/state.ts";
import { type Many, toArrayObject } from "../core/values.ts";

export interface Province {
  /** Its code, under either name. */
  province?: string;
  areaCode?: string;
  provinceName?: string;
  /** By which its branches are asked for. */
  placeId?: string;
}

export interface Branch {
  branchCode?: string;
  branchName?: string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListArea: {
      ask: { areaCode: ""; areaType: "P"; centerId: null; parentCode: null; placeId: null };
      answer: { listProvince?: Many<Province> };
    };
    getBranches: { ask: { placeId: string; customerNo: unknown }; answer: { branches?: Many<Branch> } };
  }
}

/** The country's provinces. */
export function askProvinces(visit: Visit, done: (provinces: Province[]) => void): void {
  visit.ask(
    "getListArea",
    { areaCode: "", areaType: "P", centerId: null, parentCode: null, placeId: null },
    { done: ({ listProvince }) => done(toArrayObject(listProvince)) },
  );
}

/** The bank's branches in a province. Whoever has chosen another one meanwhile hears only of its branches. */
export function askBranches(visit: Visit, placeId: string, done: (branches: Branch[]) => void): void {
  visit.ask(
    "getBranches",
    { placeId, customerNo: state.CUSTOMER_INFO.customerNo },
    { about: "branches", done: ({ branches }) => done(toArrayObject(branches)) },
  );
}
