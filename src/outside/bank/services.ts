import { TransactionService as transaction } from "../../backend/adapter.ts";
import { sendCommit } from "../../backend/commit.ts";
import { type DialogMode, showNoAnswer, showRefusal } from "../../backend/failures.ts";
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
import { loadHome } from "../../screen/pages/home.ts";
import { stopCountdown } from "../otpPages/countdown.ts";
import { commitWithPageOTP, pingService, ZelvoService as zelvo } from "./adapters.ts";
import * as headers from "./headers.ts";

type AnswerCallback<F extends FunctionName> = (answer?: Answer<F>) => void;

/** A request as other modules write it: it says itself how it is sent. */
type OutsideRequest<F extends FunctionName> = RequestFields<F> &
  Pick<AnyRequest, "header"> & {
    _signature?: Signature;
    _timeOut?: number;
    /** If set, other requests may follow at once. */
    flagCallManyFunc?: unknown;
  };

/** The values that native signs. With "header" it signs only the header. */
type Signature = SignedValues | "header";

const signedValues = (signature?: Signature): SignedValues | undefined => (signature === "header" ? [] : signature || undefined);

function splitRequest<F extends FunctionName>({
  _signature,
  _timeOut,
  ...ask
}: OutsideRequest<F>): [RequestFields<F>, SendOptions] {
  return [ask as unknown as RequestFields<F>, { signed: signedValues(_signature), timeout: _timeOut || undefined }];
}

/** In ms, how long a request without an answer stops others. */
const GUARD_CLOSED_MS = 2000;

/**
 * Sends a request in the envelope, or drops it while the guard against repeated requests is closed. An answer opens the guard. Callers can
 * also open it: they set `doubleRequest` to true.
 */
function sendIfGuardOpen(fn: string, flagCallManyFunc: unknown, send: (transport: Transport) => void): void {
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

/** The requests in the envelope, as other modules send them. The first argument, the service's name, has no effect: there is only one. */
export const ClientService = {
  /** True while the guard against repeated requests is open. */
  doubleRequest: true,
  query: <F extends FunctionName>(
    _service: string,
    fn: F,
    asked: OutsideRequest<F>,
    done: AnswerCallback<F>,
    failed?: AnswerCallback<F>,
    dialog?: DialogMode,
  ) => {
    const [ask, sending] = splitRequest(asked);
    sendIfGuardOpen(fn, asked.flagCallManyFunc, (transport) => query(fn, ask, { ...sending, transport, done, failed, dialog }));
  },
  queryDoVerify: <F extends FunctionName>(
    _service: string,
    fn: F,
    asked: OutsideRequest<F>,
    done: AnswerCallback<F>,
    refused: AnswerCallback<F> = loadHome,
  ) => {
    const [ask, sending] = splitRequest(asked);
    const stop = (answer: Answer<F>) => {
      stopCountdown();
      refused(answer);
    };
    sendIfGuardOpen(fn, asked.flagCallManyFunc, (transport) =>
      sendCommit(fn, ask, { ...sending, transport, done, refused: stop }),
    );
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
  <F extends FunctionName>(
    fn: F,
    asked: OutsideRequest<F>,
    done: AnswerCallback<F>,
    failed?: AnswerCallback<F>,
    dialog?: DialogMode,
  ) => {
    const [ask, sending] = splitRequest(asked);
    queryFunction(fn, ask, { ...sending, done, failed, dialog });
  };

const makeCommitFunction =
  (service: typeof zelvo) =>
  <F extends FunctionName>(fn: F, asked: OutsideRequest<F>, done: AnswerCallback<F>, failed?: AnswerCallback<F>) => {
    const [ask, { signed }] = splitRequest(asked);
    commitWithPageOTP(service, fn, ask, done, failed, signed);
  };

export const ZelvoService = {
  getName: zelvo.getName,
  queryFunction: makeQueryFunction(zelvo),
  queryDoTransactionFunction: makeCommitFunction(zelvo),
};

export const TransactionService = {
  getName: transaction.getName,
  queryFunction: makeQueryFunction(transaction),
  queryDoTransactionFunction: makeCommitFunction(transaction),
  pingService,
};
