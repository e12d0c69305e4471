import { readAnswer, restoreBankValues } from "../core/answer.ts";
import { sessionEndCodes } from "../core/constants.ts";
import { sessionScope } from "../core/scope.ts";
import { isObject, ownValue } from "../core/values.ts";
import { type AdapterNames, adapterNames } from "../native/adapters.ts";
import { askNetworkState, sendAdapterRequest } from "../platform/host.ts";
import { mayShowFailure, popUp } from "../screen/layers/dialogs.ts";
import { getText, say } from "../texts/texts.ts";
import { isSuccess, type PageFilter, runDone, showRefusal } from "./failures.ts";
import type { Answer, AnyAnswer, AnyRequest, FunctionName, RequestFields } from "./functions.ts";
import type { QueryOptions } from "./query.ts";
import { type RequestOptions, type SentRequest, sendRequest, type Transport } from "./requests.ts";

// Adapters are the bank's older interface: a request goes there as a procedure call, without the envelope. Online shops and votes use them.
// A query that an adapter refuses never leads home or asks the customer to agree to something. The end of the session still signs them out.

/** What a request to an adapter may carry beside the function's own fields. */
export interface AnyAdapterRequest extends AnyRequest {
  transId?: string | null;
  requestId?: string | number | null;
  productCode?: string | null;
  productId?: string | null;
}

type AdapterRequest<F extends FunctionName> = RequestFields<F> & AnyAdapterRequest;

/** The adapter for online shops and votes. */
export const TransactionService = makeAdapterService("TransactionService", "transactionService");

/**
 * Returns functions that send requests to one of the bank's adapters, an older interface. `queryFunction` tells the customer why a request
 * has failed, `call` doesn't. Pass the record `commitOptions` to a transaction whose commit goes to the adapter. They all put `prefix` and
 * "_" before the function's name, as in "TransactionService_pingService", and leave out the `omittedFields` of a request.
 */
export function makeAdapterService(prefix: string, adapter: keyof AdapterNames, omittedFields: (keyof AnyAdapterRequest)[] = []) {
  const getName = () => String(adapterNames()[adapter] ?? "");

  const transport: Transport = (fn, request, timeout, answered, unanswered) => {
    const sent: AnyAdapterRequest = { ...request };
    for (const name of omittedFields) delete sent[name];
    const onAnswer = (answer: unknown) => answered((findReturn(answer) ?? {}) as AnyAnswer);
    callAdapter({ adapter: getName(), procedure: `${prefix}_${fn}`, parameters: [sent] }, { timeout, onAnswer, unanswered });
    return true;
  };

  /** Sends a request to the adapter, and shows the customer nothing. */
  function call(fn: string, request: AnyAdapterRequest, options: Omit<RequestOptions, "transport">): SentRequest {
    const { transId, requestId } = request;
    return sendRequest(fn, { ...request, header: { transId, clientRequestId: requestId } }, { ...options, transport });
  }

  /** Sends a request to the adapter, and shows the customer why if it fails. Can take the place of `query`. */
  function queryFunction<F extends FunctionName>(fn: F, request: AdapterRequest<F>, options: QueryOptions<F>): SentRequest {
    const { signed, timeout, failed, dialog, scope = sessionScope(), ended } = options;
    return call(fn, request, {
      signed,
      timeout,
      ended,
      answered(response) {
        if (scope.isOver() && !sessionEndCodes.includes(response.resultCode)) return;
        const answer = readAnswer<Answer<F>>(response);
        if (isSuccess(response.resultCode)) return runDone(answer, options);
        showRefusal(answer, failed, dialog);
      },
      unanswered(problem) {
        if (scope.isOver()) return;
        if (mayShowFailure(dialog)) showAdapterFailure(problem, dialog);
        failed?.(undefined, problem);
      },
    });
  }

  return { getName, call, queryFunction, commitOptions: { transport, isPlain: true } as const };
}

/** Finds the outermost `return` in an adapter's answer, at whatever depth. */
function findReturn(answer: unknown): unknown {
  const records = [answer].filter(isObject);
  for (const record of records) {
    if (Object.hasOwn(record, "return")) return record.return;
    records.push(...Object.values(record).filter(isObject));
  }
}

/** Calls a procedure of an adapter, an older interface of the bank's. `timeout` is in ms. Features use `TransactionService` instead. */
export function callAdapter(
  call: { adapter: string; procedure: string; parameters: unknown[]; subpath?: string },
  options: { timeout: number; onAnswer?: (answer: unknown) => void; unanswered?: (problem?: unknown) => void },
): void {
  const path = ["/adapters", call.adapter, call.subpath, call.procedure].filter(Boolean).join("/");
  const params = JSON.stringify(restoreBankValues(call.parameters));
  sendAdapterRequest({ path, params, timeout: options.timeout }, options.onAnswer, options.unanswered);
}

const FAILURE_TEXTS: Record<string, "mes.time_out" | "mes.system_error" | undefined> = {
  REQUEST_TIMEOUT: "mes.time_out",
  REQUEST_SERVICE_NOT_FOUND: "mes.system_error",
};

/**
 * Tells the customer why a request to an adapter got no answer. `problem` is native's error. If only some pages may show that, check
 * `mayShowFailure(shownOn)` first, and pass `shownOn` too: some messages open a moment later, and are only shown if the customer is still
 * on such a page.
 */
export function showAdapterFailure(problem?: unknown, shownOn?: PageFilter): void {
  const { errorCode, errorMsg } = isObject(problem) ? problem : {};
  if (!errorCode || !errorMsg) {
    showUnknownFailure(shownOn);
    return;
  }
  const showHostFailure = (network?: { isNetworkConnected: boolean }) => {
    if (!mayShowFailure(shownOn)) return;
    if (network?.isNetworkConnected) popUp(getText("mes.unresponsive_host"));
    else popUp(getText("mes.connect_error"), { title: say("Lỗi kết nối", "No connection") });
  };
  if (errorCode === "UNRESPONSIVE_HOST") askNetworkState(showHostFailure);
  else popUp(getText(ownValue(FAILURE_TEXTS, errorCode) ?? "mes.service_error"));
}

/** Shows that there is no connection, or if there is one, that the service has failed. */
function showUnknownFailure(shownOn?: PageFilter): void {
  askNetworkState((network) => {
    if (mayShowFailure(shownOn)) popUp(getText(network?.isNetworkConnected ? "mes.service_error" : "mes.connect_error"));
  });
}
