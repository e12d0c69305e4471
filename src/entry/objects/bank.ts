/*
 * Publishes functions of the backend modules as three objects for callers outside the app. Most
 * members are the backend's own functions, handed on by reference. Only `query` and
 * `queryDoVerify` are wrapped, because their outside callers pass one argument more than the
 * client takes.
 */
import * as adapter from "../../backend/adapter.ts";
import * as client from "../../backend/client.ts";
import * as requestHeader from "../../backend/requestHeader.ts";

/** Outside, a call also names the service, of which there is one. */
export const ClientService = {
  // Drops the first argument and hands on the rest in order, so `query("x", a, b)` becomes
  // `client.query(a, b)`. `Parameters` ties the types to those of the client.
  query: (_service: string, ...call: Parameters<typeof client.query>) => client.query(...call),
  queryDoVerify: (_service: string, ...call: Parameters<typeof client.queryDoVerify>) => client.queryDoVerify(...call),
  serviceResultError: client.serviceResultError,
  serviceReturnFailure: client.serviceReturnFailure,
  getHeader: requestHeader.getHeader,
  getHeader1: requestHeader.getHeader1,
  getHeaderSignature: requestHeader.getHeaderSignature,
  getHeaderSignature1: requestHeader.getHeaderSignature1,
  getSignature: requestHeader.getSignature,
};

const { ZelvoService: zelvo, TransactionService: transaction } = adapter;

export const ZelvoService = {
  getName: zelvo.getName,
  queryFunction: zelvo.queryFunction,
  queryDoTransactionFunction: zelvo.queryDoTransactionFunction,
};

export const TransactionService = {
  getName: transaction.getName,
  queryFunction: transaction.queryFunction,
  queryDoTransactionFunction: transaction.queryDoTransactionFunction,
  pingService: transaction.pingService,
};
