import type { OneOrMany } from "../../core/values.ts";

/** A document that the insurer asks for. */
export interface Requirement {
  desc?: string;
  formCode?: string;
  required?: boolean | string;
  /** The photo of the document, in Base64. */
  value?: string;
}

/** The bank's answer on an insurance contract: whom it covers, and which documents a claim needs. */
export interface ClaimCheck {
  claimId?: string;
  requirement?: OneOrMany<Requirement>;
  /** Who gets the money. Without a `relationship`, that is the buyer. */
  beneficiaryInfo?: { fullname?: string; relationship?: string } | "";
  buyerInfo?: { fullname?: string; mobile?: string; email?: string } | "";
}

type ClaimHeader = { productCode: string; categoryCode: string };

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    checkPTIFlightClaim: {
      request: { header: ClaimHeader; productCode: string; contractCode: string; mobile: string };
      answer: ClaimCheck;
    };
    updatePTIFlightClaim: {
      request: { header: ClaimHeader; productCode: string; claimId: string; requirement: Requirement[] };
      answer: object;
    };
  }
}
