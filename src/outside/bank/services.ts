import { TransactionService as transaction } from "../../backend/adapter.ts";
import { sendCommit } from "../../backend/commit.ts";
import { type DialogMode, showNoAnswer, showRefusal } from "../../backend/failures.ts";
import type { Answer, Ask, FunctionName, PartialHeader, RequestParts, Sending, Signed } from "../../backend/functions.ts";
import { query } from "../../backend/query.ts";
import { askSignature, makeSignedHeader } from "../../backend/requestHeader.ts";
import { envelopeTransport, type Transport } from "../../backend/requests.ts";
import { log } from "../../core/log.ts";
import { loadHome } from "../../screen/pages/home.ts";
import { stopCountdown } from "../otpPages/countdown.ts";
import { commitBy, pingService, ZelvoService as zelvo } from "./adapters.ts";
import * as headers from "./headers.ts";

type Answered<F extends FunctionName> = (answer?: Answer<F>) => void;

/** Outside, a request itself says how it is sent. */
type Asked<F extends FunctionName> = Ask<F> &
  Pick<RequestParts, "header"> & {
    _signature?: Signature;
    _timeOut?: number;
    /** The call leaves the guard open. */
    flagCallManyFunc?: unknown;
  };

/** Outside, "header" has native sign the header alone. */
type Signature = Signed | "header";

const signedValues = (signature?: Signature): Signed | undefined => (signature === "header" ? [] : signature || undefined);

function apart<F extends FunctionName>({ _signature, _timeOut, ...ask }: Asked<F>): [Ask<F>, Sending] {
  return [ask as unknown as Ask<F>, { signed: signedValues(_signature), timeout: _timeOut || undefined }];
}

/** Milliseconds for which a request keeps others from going out, if it gets no answer before. */
const GUARD_CLOSED_FOR = 2000;

/**
 * Sends by the envelope what the guard against repeated requests lets through. Any answer opens it, and so do the callers: some write
 * `doubleRequest` just before a call that must go out.
 */
function guarded(fn: string, flagCallManyFunc: unknown, send: (transport: Transport) => void): void {
  if (!ClientService.doubleRequest) return log(`==========> CALL DOUBLE API: ${fn}`);
  const open = () => {
    ClientService.doubleRequest = true;
  };
  if (!flagCallManyFunc) {
    ClientService.doubleRequest = false;
    setTimeout(open, GUARD_CLOSED_FOR);
  }
  const opening =
    <A extends unknown[]>(answered: (...answer: A) => void) =>
    (...answer: A) => {
      open();
      answered(...answer);
    };
  send((fn, request, timeout, answered, failed) => envelopeTransport(fn, request, timeout, opening(answered), opening(failed)));
}

/** Outside, a call also names the service, of which there is one, and its callbacks go by their places. */
export const ClientService = {
  /** Whether the guard is open. */
  doubleRequest: true,
  query: <F extends FunctionName>(
    _service: string,
    fn: F,
    asked: Asked<F>,
    done: Answered<F>,
    failed?: Answered<F>,
    dialog?: DialogMode,
  ) => {
    const [ask, sending] = apart(asked);
    guarded(fn, asked.flagCallManyFunc, (transport) => query(fn, ask, { ...sending, transport, done, failed, dialog }));
  },
  queryDoVerify: <F extends FunctionName>(
    _service: string,
    fn: F,
    asked: Asked<F>,
    done: Answered<F>,
    refused: Answered<F> = loadHome,
  ) => {
    const [ask, sending] = apart(asked);
    const stop = (answer: Answer<F>) => {
      stopCountdown();
      refused(answer);
    };
    guarded(fn, asked.flagCallManyFunc, (transport) => sendCommit(fn, ask, { ...sending, transport, done, refused: stop }));
  },
  serviceResultError: showNoAnswer,
  serviceReturnFailure: showRefusal,
  getHeaderSignature: (
    data: PartialHeader | undefined,
    signature: Signature | undefined,
    done: Parameters<typeof makeSignedHeader>[2],
  ) => makeSignedHeader(data, signedValues(signature), done),
  getSignature: askSignature,
  ...headers,
};

const byPlaces =
  ({ queryFunction }: Pick<typeof zelvo, "queryFunction">) =>
  <F extends FunctionName>(fn: F, asked: Asked<F>, done: Answered<F>, failed?: Answered<F>, dialog?: DialogMode) => {
    const [ask, sending] = apart(asked);
    queryFunction(fn, ask, { ...sending, done, failed, dialog });
  };

const commitByPlaces =
  (service: typeof zelvo) =>
  <F extends FunctionName>(fn: F, asked: Asked<F>, done: Answered<F>, failed?: Answered<F>) => {
    const [ask, { signed }] = apart(asked);
    commitBy(service, fn, ask, done, failed, signed);
  };

export const ZelvoService = {
  getName: zelvo.getName,
  queryFunction: byPlaces(zelvo),
  queryDoTransactionFunction: commitByPlaces(zelvo),
};

export const TransactionService = {
  getName: transaction.getName,
  queryFunction: byPlaces(transaction),
  queryDoTransactionFunction: commitByPlaces(transaction),
  pingService,
};
