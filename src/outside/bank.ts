import * as adapter from "../backend/adapter.ts";
import * as client from "../backend/client.ts";
import type { DialogMode } from "../backend/failures.ts";
import type { Answer, Ask, FunctionName } from "../backend/functions.ts";
import * as requestHeader from "../backend/requestHeader.ts";

type Answered<F extends FunctionName> = (answer?: Answer<F>) => void;

/** Outside, a call also names the service, of which there is one, and its callbacks go by their places. */
export const ClientService = {
  query: <F extends FunctionName>(
    _service: string,
    fn: F,
    ask: Ask<F>,
    done: Answered<F>,
    failed?: Answered<F>,
    dialog?: DialogMode,
  ) => client.query(fn, ask, { done, failed, dialog }),
  queryDoVerify: <F extends FunctionName>(_service: string, fn: F, ask: Ask<F>, done: Answered<F>, refused?: () => void) =>
    client.queryDoVerify(fn, ask, { done, refused }),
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
  <F extends FunctionName>(fn: F, ask: Ask<F>, done: Answered<F>, failed?: Answered<F>, dialog?: DialogMode) =>
    queryFunction(fn, ask, { done, failed, dialog });

export const ZelvoService = {
  getName: zelvo.getName,
  queryFunction: byPlaces(zelvo),
  queryDoTransactionFunction: zelvo.queryDoTransactionFunction,
};

export const TransactionService = {
  getName: transaction.getName,
  queryFunction: byPlaces(transaction),
  queryDoTransactionFunction: transaction.queryDoTransactionFunction,
  pingService: transaction.pingService,
};
