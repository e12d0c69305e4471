import { TransactionService as transaction } from "../../backend/adapter.ts";
import { sendCommit } from "../../backend/commit.ts";
import { type DialogMode, tellNoAnswer, tellRefusal } from "../../backend/failures.ts";
import type { Answer, Ask, FunctionName, PartialHeader, RequestParts, Sending, Signed } from "../../backend/functions.ts";
import { query } from "../../backend/query.ts";
import { getHeaderSignature, getSignature } from "../../backend/requestHeader.ts";
import { loadHome } from "../../screen/pages/home.ts";
import { stopCountdown } from "../otpPages/countdown.ts";
import { commitBy, pingService, ZelvoService as zelvo } from "./adapters.ts";
import * as headers from "./headers.ts";

type Answered<F extends FunctionName> = (answer?: Answer<F>) => void;

/** Outside, a request itself says how it is sent. */
type Asked<F extends FunctionName> = Ask<F> & Pick<RequestParts, "header"> & { _signature?: Signature; _timeOut?: number };

/** Outside, "header" has native sign the header alone. */
type Signature = Signed | "header";

const signedValues = (signature?: Signature): Signed | undefined => (signature === "header" ? [] : signature || undefined);

function apart<F extends FunctionName>({ _signature, _timeOut, ...ask }: Asked<F>): [Ask<F>, Sending] {
  return [ask as unknown as Ask<F>, { signed: signedValues(_signature), timeout: _timeOut || undefined }];
}

/** Outside, a call also names the service, of which there is one, and its callbacks go by their places. */
export const ClientService = {
  query: <F extends FunctionName>(
    _service: string,
    fn: F,
    asked: Asked<F>,
    done: Answered<F>,
    failed?: Answered<F>,
    dialog?: DialogMode,
  ) => {
    const [ask, sending] = apart(asked);
    query(fn, ask, { ...sending, done, failed, dialog });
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
    sendCommit(fn, ask, { ...sending, done, refused: stop });
  },
  serviceResultError: tellNoAnswer,
  serviceReturnFailure: tellRefusal,
  getHeaderSignature: (
    data: PartialHeader | undefined,
    signature: Signature | undefined,
    done: Parameters<typeof getHeaderSignature>[2],
  ) => getHeaderSignature(data, signedValues(signature), done),
  getSignature,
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
