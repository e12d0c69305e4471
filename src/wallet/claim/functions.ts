import type { Many } from "../../core/values.ts";

/** A document that the insurer wants to see. */
export interface Requirement {
  desc?: string;
  formCode?: string;
  required?: boolean | string;
  /** Its photo. */
  value?: string;
}

export interface ClaimCheck {
  claimId?: string;
  requirement?: Many<Requirement>;
  /** Without a relationship the buyer is the beneficiary. */
  beneficiaryInfo?: { fullname?: string; relationship?: string } | "";
  buyerInfo?: { fullname?: string; mobile?: string; email?: string } | "";
}

type ClaimHeader = { productCode: string; categoryCode: string };

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    checkPTIFlightClaim: {
      ask: { header: ClaimHeader; productCode: string; contractCode: string; mobile: string };
      answer: ClaimCheck;
    };
    updatePTIFlightClaim: {
      ask: { header: ClaimHeader; productCode: string; claimId: string; requirement: Requirement[] };
      answer: object;
    };
  }
}
