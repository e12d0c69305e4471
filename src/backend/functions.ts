/**
 * The bank's functions by name, each with what it is asked and what it answers. A feature adds those that it calls:
 *
 *     declare module "../backend/functions.ts" {
 *       interface BankFunctions {
 *         getBillInfo: { ask: { receiveAccount: string }; answer: { billInfo: Many<Bill> } };
 *       }
 *     }
 */
export interface BankFunctions {
  /** Sends another OTP for a transaction. */
  reSendOTP_KMB: { ask: { mobileNo: unknown; otpId: string; refId: string | null }; answer: { otpId: string } };
}

export type FunctionName = keyof BankFunctions;

export type Ask<F extends FunctionName> = BankFunctions[F]["ask"];

/** A list with one item comes as the bare record: read lists with `toArrayObject`. */
export type Answer<F extends FunctionName> = Reply & BankFunctions[F]["answer"];

export interface Reply {
  resultCode: string | number;
  /** The text for the customer when the request has failed. */
  resultDesc?: string;
}

/** What a feature may set in a request's header. The rest is filled in when it is sent. */
export interface PartialHeader {
  userName?: unknown;
  clientRequestId?: string | number | null;
  providerCode?: string | null;
  sourceType?: string | null;
  sourceValue?: string | null;
  sourceId?: string | null;
  categoryCode?: string | null;
  transId?: string | null;
  [more: string]: unknown;
}

/** What any request may carry beside the function's own fields. */
export interface RequestParts {
  header?: PartialHeader;
  // These belong in `Sending`
  signed?: never;
  timeout?: never;
}

/** How a request is sent. It is passed beside the request, never in it. */
export interface Sending {
  /** Native signs the header and these values, in this order. Without a list the request isn't signed. */
  signed?: Signed;
  /** In ms, in place of the usual time-out. */
  timeout?: number;
}

export type Signed = readonly (string | number | null | undefined)[];
