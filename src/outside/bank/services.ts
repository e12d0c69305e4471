import { TransactionService as transaction } from "../../backend/adapter.ts";
import { sendCommit } from "../../backend/commit.ts";
import { type PageFilter, showNoAnswer, showRefusal } from "../../backend/failures.ts";
import type {
  Answer,
  AnyRequest,
  FunctionName,
  PartialHeader,
  RequestFields,
  SendOptions,
  SignedValues,
} from "../../backend/functions.ts";
import { query } from "../../backend/query.ts";
import { makeSignedHeader, signByNative } from "../../backend/requestHeader.ts";
import { envelopeTransport, type Transport } from "../../backend/requests.ts";
import { log } from "../../core/log.ts";
import { openHome } from "../../screen/pages/home.ts";
import { stopCountdown } from "../otpPages/countdown.ts";
import { commitWithPageOTP, pingService, ZelvoService as zelvo } from "./adapters.ts";
import * as headers from "./headers.ts";

type Callback<F extends FunctionName> = (answer?: Answer<F>) => void;

/** A request as other modules write it, with fields that say how to send it. */
type OutsideRequest<F extends FunctionName> = RequestFields<F> &
  Pick<AnyRequest, "header"> & {
    _signature?: Signature;
    _timeOut?: number;
    /** If set, the next request may follow at once. */
    flagCallManyFunc?: unknown;
  };

/** The values that native signs. With "header" it signs only the header. */
type Signature = SignedValues | "header";

const signedValues = (signature?: Signature): SignedValues | undefined => (signature === "header" ? [] : signature || undefined);

function split<F extends FunctionName>({ _signature, _timeOut, ...fields }: OutsideRequest<F>): [RequestFields<F>, SendOptions] {
  return [fields as unknown as RequestFields<F>, { signed: signedValues(_signature), timeout: _timeOut || undefined }];
}

/** In ms, how long a request without an answer blocks the next one. */
const GUARD_CLOSED_MS = 2000;

/** Sends a request. Drops it if an earlier one was sent less than two seconds ago and has no answer yet. */
function sendOnce(fn: string, flagCallManyFunc: unknown, send: (transport: Transport) => void): void {
  if (!ClientService.doubleRequest) return log(`==========> CALL DOUBLE API: ${fn}`);
  const open = () => {
    ClientService.doubleRequest = true;
  };
  if (!flagCallManyFunc) {
    ClientService.doubleRequest = false;
    setTimeout(open, GUARD_CLOSED_MS);
  }
  const opening =
    <A extends unknown[]>(answered: (...answer: A) => void) =>
    (...answer: A) => {
      open();
      answered(...answer);
    };
  send((fn, request, timeout, answered, failed) => envelopeTransport(fn, request, timeout, opening(answered), opening(failed)));
}

/** Sends requests in the envelope, and with `queryDoVerify` a transaction's commit. The first argument, `_service`, has no effect. */
export const ClientService = {
  /** False while further requests are dropped, because one that was sent less than two seconds ago has no answer yet. */
  doubleRequest: true,
  query: <F extends FunctionName>(
    _service: string,
    fn: F,
    request: OutsideRequest<F>,
    done: Callback<F>,
    failed?: Callback<F>,
    dialog?: PageFilter,
  ) => {
    const [fields, options] = split(request);
    sendOnce(fn, request.flagCallManyFunc, (transport) => query(fn, fields, { ...options, transport, done, failed, dialog }));
  },
  queryDoVerify: <F extends FunctionName>(
    _service: string,
    fn: F,
    request: OutsideRequest<F>,
    done: Callback<F>,
    refused: Callback<F> = openHome,
  ) => {
    const [fields, options] = split(request);
    const stop = (answer: Answer<F>) => {
      stopCountdown();
      refused(answer);
    };
    sendOnce(fn, request.flagCallManyFunc, (transport) => sendCommit(fn, fields, { ...options, transport, done, refused: stop }));
  },
  serviceResultError: showNoAnswer,
  serviceReturnFailure: showRefusal,
  getHeaderSignature: (
    data: PartialHeader | undefined,
    signature: Signature | undefined,
    done: Parameters<typeof makeSignedHeader>[2],
  ) => makeSignedHeader(data, signedValues(signature), done),
  getSignature: signByNative,
  ...headers,
};

const makeQueryFunction =
  ({ queryFunction }: Pick<typeof zelvo, "queryFunction">) =>
  <F extends FunctionName>(fn: F, request: OutsideRequest<F>, done: Callback<F>, failed?: Callback<F>, dialog?: PageFilter) => {
    const [fields, options] = split(request);
    queryFunction(fn, fields, { ...options, done, failed, dialog });
  };

const makeCommitFunction =
  (service: typeof zelvo) =>
  <F extends FunctionName>(fn: F, request: OutsideRequest<F>, done: Callback<F>, refused?: Callback<F>) => {
    const [fields, { signed }] = split(request);
    commitWithPageOTP(service, fn, fields, done, refused, signed);
  };

/** Sends requests to the bank's ZelvoService, and with `queryDoTransactionFunction` a transaction's commit. */
export const ZelvoService = {
  getName: zelvo.getName,
  queryFunction: makeQueryFunction(zelvo),
  queryDoTransactionFunction: makeCommitFunction(zelvo),
};

/** Sends requests to the bank's TransactionService, and with `queryDoTransactionFunction` a transaction's commit. */
export const TransactionService = {
  getName: transaction.getName,
  queryFunction: makeQueryFunction(transaction),
  queryDoTransactionFunction: makeCommitFunction(transaction),
  pingService,
};
