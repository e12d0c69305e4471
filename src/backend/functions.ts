/**
 * The bank's functions by name, each with its request and its answer. A feature adds those that it calls:
 *
 *     declare module "../backend/functions.ts" {
 *       interface BankFunctions {
 *         getBillInfo: { request: { receiveAccount: string }; answer: { billInfo: OneOrMany<Bill> } };
 *       }
 *     }
 */
export interface BankFunctions {
  /** Sends another OTP for a transaction. */
  reSendOTP_KMB: { request: { mobileNo: unknown; otpId: string; refId: string | null }; answer: { otpId: string } };
}

export type FunctionName = keyof BankFunctions;

/** The fields of a request that belong to the function itself. */
export type RequestFields<F extends FunctionName> = BankFunctions[F]["request"];

/** A whole request to a function of the bank: its fields, and what the feature sets in the header. */
export type BankRequest<F extends FunctionName> = RequestFields<F> & AnyRequest;

/** The answer of a function of the bank. A list with one item comes as the bare record: read lists with `toArray`. */
export type Answer<F extends FunctionName> = AnyAnswer & BankFunctions[F]["answer"];

/** What every answer has, whatever the function. */
export interface AnyAnswer {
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
  [field: string]: unknown;
}

/** What every request may carry, whatever the function. */
export interface AnyRequest {
  header?: PartialHeader;
  // These belong in `SendOptions`
  signed?: never;
  timeout?: never;
}

/** How a request is sent. It is passed beside the request, never in it. */
export interface SendOptions {
  /** Native signs the header and these values, in this order. With [], it signs the header alone. Without a list, it signs nothing. */
  signed?: SignedValues;
  /** In ms, in place of the usual time-out. */
  timeout?: number;
}

/** The values that native signs with a request's header, in the bank's order. */
export type SignedValues = readonly (string | number | null | undefined)[];
