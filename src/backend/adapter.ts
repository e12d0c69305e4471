import { readAnswer, toBankForm } from "../core/answer.ts";
import { sessionEndCodes } from "../core/constants.ts";
import { sessionScope } from "../core/scope.ts";
import { isObject, ownValue } from "../core/values.ts";
import { type AdapterNames, adapterNames } from "../native/adapters.ts";
import { adapterRequest, networkState } from "../platform/host.ts";
import { popUp, shouldShowDialog } from "../screen/layers/dialogs.ts";
import { getText, say } from "../texts/texts.ts";
import { type DialogMode, isSuccess, runDone, showRefusal } from "./failures.ts";
import type { Answer, AnyRequest, FunctionName, Reply, RequestFields } from "./functions.ts";
import type { QueryHandling } from "./query.ts";
import { type RequestHandling, type SentRequest, sendRequest, type Transport } from "./requests.ts";

// An older way to the bank: a request goes to an adapter as a procedure call, without the envelope. Online shops and votes use it. Refusals
// are only shown: none leads home or asks the customer something first. Only the end of the session signs them out, as everywhere.

/** What a request to an adapter may carry beside the function's own fields. */
export interface AnyAdapterRequest extends AnyRequest {
  transId?: string | null;
  requestId?: string | number | null;
  productCode?: string | null;
  productId?: string | null;
}

type AdapterRequest<F extends FunctionName> = RequestFields<F> & AnyAdapterRequest;

export const TransactionService = makeAdapterService("TransactionService", "transactionService");

/** Returns the functions that send requests to one adapter. The fields named in `headerOnly` are sent in the header alone. */
export function makeAdapterService(alias: string, adapter: keyof AdapterNames, headerOnly: (keyof AnyAdapterRequest)[] = []) {
  const getName = () => String(adapterNames()[adapter] ?? "");

  const adapterTransport: Transport = (fn, request, timeout, answered, failed) => {
    const sent: AnyAdapterRequest = { ...request };
    for (const name of headerOnly) delete sent[name];
    const onSuccess = (answer: unknown) => answered((replyIn(answer) ?? {}) as Reply);
    callAdapter(
      { adapter: getName(), procedure: `${alias}_${fn}`, parameters: [sent] },
      { timeout, onSuccess, onFailure: failed },
    );
    return true;
  };

  function call(fn: string, data: AnyAdapterRequest, handling: Omit<RequestHandling, "transport">): SentRequest {
    const { transId, requestId } = data;
    return sendRequest(
      fn,
      { ...data, header: { transId, clientRequestId: requestId } },
      { ...handling, transport: adapterTransport },
    );
  }

  /** Asks the bank through this adapter. Can take the place of `query`. */
  function queryFunction<F extends FunctionName>(fn: F, data: AdapterRequest<F>, handling: QueryHandling<F>): SentRequest {
    const { signed, timeout, failed, dialog, scope = sessionScope(), ended } = handling;
    return call(fn, data, {
      signed,
      timeout,
      ended,
      answered(response) {
        if (scope.isOver() && !sessionEndCodes.includes(response.resultCode)) return;
        const answer = readAnswer<Answer<F>>(response);
        if (isSuccess(response.resultCode)) return runDone(answer, handling);
        showRefusal(answer, failed, dialog);
      },
      failed(problem) {
        if (scope.isOver()) return;
        if (shouldShowDialog(dialog)) showAdapterFailure(problem, dialog);
        failed?.(undefined, problem);
      },
    });
  }

  return { getName, call, queryFunction, commitOptions: { transport: adapterTransport, isPlain: true } as const };
}

/** Finds the outermost `return` in an adapter's answer, at whatever depth. */
function replyIn(answer: unknown): unknown {
  const records = [answer].filter(isObject);
  for (const record of records) {
    if (Object.hasOwn(record, "return")) return record.return;
    records.push(...Object.values(record).filter(isObject));
  }
}

type Failed = (problem?: unknown) => void;

/**
 * Sends a procedure call to an adapter as it stands. Features use a service of `makeAdapterService`, which adds the header and reads the
 * answer.
 */
export function callAdapter(
  call: { adapter: string; procedure: string; parameters: unknown[]; path?: string },
  options: { timeout: number; onSuccess?: (answer: unknown) => void; onFailure?: Failed },
): void {
  const path = ["/adapters", call.adapter, call.path, call.procedure].filter(Boolean).join("/");
  const params = JSON.stringify(toBankForm(call.parameters));
  adapterRequest({ path, params, timeout: options.timeout }, options.onSuccess, options.onFailure);
}

const FAILURE_TEXTS: Record<string, "mes.time_out" | "mes.system_error" | undefined> = {
  REQUEST_TIMEOUT: "mes.time_out",
  REQUEST_SERVICE_NOT_FOUND: "mes.system_error",
};

/**
 * Shows why an adapter gave no answer: no connection, a time-out or a fault. Ask `shouldShowDialog` first: a time-out is shown whatever
 * `dialogMode` says.
 */
export function showAdapterFailure(err?: unknown, dialogMode?: DialogMode): void {
  const { errorCode, errorMsg } = isObject(err) ? err : {};
  if (!errorCode || !errorMsg) {
    showUnknownFailure(dialogMode);
    return;
  }
  const tellOfHost = (network?: { isNetworkConnected: boolean }) => {
    if (!shouldShowDialog(dialogMode)) return;
    if (network?.isNetworkConnected) popUp(getText("mes.unresponsive_host"));
    else popUp(getText("mes.connect_error"), { title: say("Lỗi kết nối", "No connection") });
  };
  if (errorCode === "UNRESPONSIVE_HOST") networkState(tellOfHost);
  else popUp(getText(ownValue(FAILURE_TEXTS, errorCode) ?? "mes.service_error"));
}

/** Shows that there is no connection, or if there is one, that the service has failed. */
function showUnknownFailure(dialogMode?: DialogMode): void {
  networkState((network) => {
    if (shouldShowDialog(dialogMode)) popUp(getText(network?.isNetworkConnected ? "mes.service_error" : "mes.connect_error"));
  });
}
