import type { RequestHeader } from "../../../backend/requestHeader.ts";
import type { OneOrMany } from "../../../core/values.ts";
import type { OpenedTransaction } from "../../functions.ts";

/** A part of an insurer's bill. */
export interface FeeDetail {
  areaType?: number | string;
  /** What is due. */
  billAmount?: number | string;
  /** "P": sets no limit on what is paid. */
  billType?: string;
  /** What is paid. */
  settledAmount?: number | string;
}

/** A row of the table that the insurer sends after a payment: a fee, or the names of the columns. */
export interface StatusRow {
  /** "th" at the end: the row names the columns. */
  type?: OneOrMany<string>;
  cols?: OneOrMany<string>;
  /** "S": the insurer has booked the fee. */
  status?: string;
}

declare module "../../functions.ts" {
  interface Bill {
    /** The parts of an insurer's bill. */
    billDetails?: OneOrMany<FeeDetail>;
  }
}

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    initPaymentOtherGateway: {
      request: BankFunctions["initTransactionPayment"]["request"];
      answer: OpenedTransaction & { otpStatus?: string | number };
    };
    paymentOtherGateway: {
      request: Omit<RequestHeader, "sourceId"> & { sourceId?: string; otp?: string | null; otpId?: string };
      answer: { paymentStatus?: string; attributes?: OneOrMany<StatusRow> };
    };
  }
}
