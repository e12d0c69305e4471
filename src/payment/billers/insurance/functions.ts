import type { RequestHeader } from "../../../backend/requestHeader.ts";
import type { Many } from "../../../core/values.ts";
import type { Opened } from "../../functions.ts";

/** A part of an insurer's bill. */
export interface FeeDetail {
  areaType?: number | string;
  /** What is due. */
  billAmount?: number | string;
  /** "P": more may be paid. */
  billType?: string;
  /** What is paid. */
  settledAmount?: number | string;
}

/** A row of what the insurer says after a payment. */
export interface StatusRow {
  /** "th": names the columns. */
  type?: Many<string>;
  cols?: Many<string>;
  /** "S": it went through. */
  status?: string;
}

declare module "../../functions.ts" {
  interface Bill {
    /** What it is made up of. */
    billDetails?: Many<FeeDetail>;
  }
}

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    initPaymentOtherGateway: {
      ask: BankFunctions["initTransactionPayment"]["ask"];
      answer: Opened & { otpStatus?: string | number };
    };
    paymentOtherGateway: {
      ask: Omit<RequestHeader, "sourceId"> & { sourceId?: string; otp?: string | null; otpId?: string };
      answer: { paymentStatus?: string; attributes?: Many<StatusRow> };
    };
  }
}
