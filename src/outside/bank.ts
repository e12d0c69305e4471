import * as adapter from "../backend/adapter.ts";
import * as client from "../backend/client.ts";
import type { DialogMode } from "../backend/failures.ts";
import type { Answer, Ask, FunctionName, Sending, Signed } from "../backend/functions.ts";
import * as requestHeader from "../backend/requestHeader.ts";

type Answered<F extends FunctionName> = (answer?: Answer<F>) => void;

/** Outside, a request itself says how it is sent. */
type Asked<F extends FunctionName> = Ask<F> & { _signature?: Signed; _timeOut?: number };

function apart<F extends FunctionName>({ _signature, _timeOut, ...ask }: Asked<F>): [Ask<F>, Sending] {
  return [ask as unknown as Ask<F>, { signed: _signature || undefined, timeout: _timeOut || undefined }];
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
    client.query(fn, ask, { ...sending, done, failed, dialog });
  },
  queryDoVerify: <F extends FunctionName>(_service: string, fn: F, asked: Asked<F>, done: Answered<F>, refused?: () => void) => {
    const [ask, sending] = apart(asked);
    client.queryDoVerify(fn, ask, { ...sending, done, refused });
  },
  serviceResultError: client.serviceResultError,
  serviceReturnFailure: client.serviceReturnFailure,
  getHeader: requestHeader.getHeader,
  getHeader1: requestHeader.getHeader1,
  getHeaderSignature: requestHeader.getHeaderSignature,
  getHeaderSignature1: requestHeader.getHeaderSignature1,
  getSignature: requestHeader.getSignature,
};

const { ZelvoService: zelvo, TransactionService: transaction } = adapter;

const byPlaces =
  ({ queryFunction }: Pick<typeof zelvo, "queryFunction">) =>
  <F extends FunctionName>(fn: F, asked: Asked<F>, done: Answered<F>, failed?: Answered<F>, dialog?: DialogMode) => {
    const [ask, sending] = apart(asked);
    queryFunction(fn, ask, { ...sending, done, failed, dialog });
  };

const commitByPlaces =
  ({ queryDoTransactionFunction }: Pick<typeof zelvo, "queryDoTransactionFunction">) =>
  <F extends FunctionName>(fn: F, asked: Asked<F>, done: Answered<F>, failed?: Answered<F>) => {
    const [ask, { signed }] = apart(asked);
    queryDoTransactionFunction(fn, ask, done, failed, signed);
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
  pingService: transaction.pingService,
};
