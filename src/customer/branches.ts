import type { Visit } from "../backend/visit.ts";
import { type Many, toArrayObject } from "../core/values.ts";
import { user } from "../session/user.ts";
import { type Asker, asker } from "./asker.ts";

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
    getBranches: {
      ask: Asker & { placeId: string; customerNo: unknown; [held: string]: unknown };
      answer: { branches?: Many<Branch> };
    };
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

/** A province by its id, and by its name or code, with all else that the form holds. */
interface Place {
  placeId?: string;
  province?: string;
  [held: string]: unknown;
}

/** The bank's branches in a province. Whoever has chosen another one meanwhile hears only of its branches. */
export function askBranches(visit: Visit, { placeId = "", ...held }: Place, done: (branches: Branch[]) => void): void {
  visit.ask(
    "getBranches",
    { ...asker(), customerNo: user().customer.customerNo, ...held, placeId },
    { about: "branches", done: ({ branches }) => done(toArrayObject(branches)) },
  );
}
