/**
 * The back end's functions by name, each with what it is asked and what it answers. A feature adds those that it calls:
 *
 *     declare module "../backend/functions.ts" {
 *       interface BankFunctions {
 *         getBillInfo: { ask: { receiveAccount: string }; answer: { billInfo: Many<Bill> } };
 *       }
 *     }
 */
export interface BankFunctions {
  /** Sends the code of a transaction once more. */
  reSendOTP_KMB: { ask: { mobileNo: unknown; otpId: string; refId: string | null }; answer: { otpId: string } };
}

export type FunctionName = keyof BankFunctions;

export type Ask<F extends FunctionName> = BankFunctions[F]["ask"];

/** Lists of one come as the bare record: read them with `toArrayObject`. */
export type Answer<F extends FunctionName> = Reply & BankFunctions[F]["answer"];

export interface Reply {
  resultCode: string | number;
  /** What the customer is told when it failed. */
  resultDesc?: string;
}

/** What a feature may say about its request in the header. The rest of the header is filled in for it. */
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

/** What any request may carry beside the function's own members. */
export interface RequestParts {
  header?: PartialHeader;
  // These say how it is sent
  signed?: never;
  timeout?: never;
}

/** How a request is sent. It stands beside the request, and never in it. */
export interface Sending {
  /** Native signs the header, and with it these values, in this order. Without a list the request goes unsigned. */
  signed?: Signed;
  /** Milliseconds, in place of the usual time-out. */
  timeout?: number;
}

export type Signed = readonly (string | number | null | undefined)[];
