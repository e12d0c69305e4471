import { readAnswer } from "../core/answer.ts";
import {
  type AdapterNames,
  continueTransactionCodes,
  DIALOG_MODE,
  errorUsers,
  QUERY_TIMEOUT,
  SETTING,
  TRANS_TIMEOUT,
} from "../core/constants.ts";
import { log } from "../core/log.ts";
import { callNamed, exec } from "../core/names.ts";
import { getResponse } from "../core/replySearch.ts";
import { thisSession } from "../core/scope.ts";
import { entryOf, isEmptyObj, isObject } from "../core/values.ts";
import { adapterRequest, networkState } from "../platform/host.ts";
import { popUp, shouldShowDialog } from "../screen/layers/dialogs.ts";
import { loadHome } from "../screen/pages/navigation.ts";
import { checkLogout } from "../session/session.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import type { Handling } from "./client.ts";
import { clearOTPValue, setOTPCountDownContinue, setOTPCountDownPause, stopCountdown } from "./countdown.ts";
import { type DialogMode, isSuccess, serviceReturnFailure } from "./failures.ts";
import type { Answer, Ask, FunctionName, Reply, RequestParts, Sending, Signed } from "./functions.ts";
import { type OtpInit, reOpenOTPPageAuto } from "./otp.ts";
import { getHeaderSignature } from "./requestHeader.ts";
import { type Carrier, GIVE_UP_AFTER } from "./requests.ts";

// The older road to the back end: a procedure of one of its adapters, without the envelope and without a guard against
// repeated requests. The resending of codes, the merchant payment and the competitions take it.

/** What a direct request may carry beside the function's own members. */
export interface DirectParts extends RequestParts {
  transId?: string | null;
  requestId?: string | number | null;
  productCode?: string | null;
  productId?: string | null;
  authType?: unknown;
  /** Continues with the next code when one was refused: a function or the name of a published one. */
  reCallFunctionName?: unknown;
}

type Request<F extends FunctionName> = Ask<F> & DirectParts;

interface CallRoad extends Sending {
  answered(response: Reply): void;
  failed: Failed;
  /** Runs once at the end, whatever it was. */
  ended?(): void;
}

export const ZelvoService = makeService("ZelvoService", "zelvoService", ["transId", "productCode", "requestId"]);
export const TransactionService = { ...makeService("TransactionService", "transactionService", []), pingService };

/** `headerOnly` names the members that travel in the header alone. */
function makeService(alias: string, adapter: keyof AdapterNames, headerOnly: (keyof DirectParts)[]) {
  const getName = () => String(SETTING.adapter[adapter] ?? "");

  function call(fn: string, data: DirectParts, road: CallRoad): void {
    const { signed, timeout = QUERY_TIMEOUT, answered, failed, ended } = road;
    const session = thisSession();
    let isOver = false;
    const end = (goOn: () => void) => {
      if (isOver) return;
      isOver = true;
      clearTimeout(patience);
      try {
        if (!session.isOver()) goOn();
      } finally {
        ended?.();
      }
    };
    // The adapter puts it at whatever depth
    const onSuccess = (answer: unknown) => end(() => answered(getResponse(answer, "return", {}) as Reply));
    const onFailure = (problem?: unknown) => end(() => failed(problem));
    const patience = setTimeout(onFailure, timeout + GIVE_UP_AFTER);
    const { transId, requestId, productCode = null, productId = null } = data;
    const partial = { userName: user().name || null, transId, clientRequestId: requestId, productCode, productId };
    getHeaderSignature(partial, signed, (header) => {
      // Whoever was told that it failed may have tried again
      if (isOver) return;
      const complete = { ...data, header };
      for (const name of headerOnly) delete complete[name];
      reach(fn, complete, { timeout, onSuccess, onFailure });
    });
  }

  function reach(fn: string, data: RequestParts, options: Parameters<typeof callAdapter>[1]): void {
    callAdapter({ adapter: getName(), procedure: `${alias}_${fn}`, parameters: [data] }, options);
  }

  /** Carries the two requests of a transaction, which is otherwise like any other. */
  const carry: Carrier = (fn, request, timeout, answered, failed) => {
    const onSuccess = (answer: unknown) => {
      const reply = getResponse(answer, "return");
      // Without one nobody knows what has happened
      if (isObject(reply) && !isEmptyObj(reply)) answered(reply as unknown as Reply);
      else failed();
    };
    reach(fn, request, { timeout, onSuccess, onFailure: () => failed() });
    return true;
  };

  /** Asks, as `query` does by the envelope: it can serve a visit in its place. */
  function queryFunction<F extends FunctionName>(fn: F, data: Request<F>, handling: Handling<F>): void {
    const { signed, timeout, done, failed, dialog, scope = thisSession(), ended } = handling;
    call(fn, data, {
      signed,
      timeout,
      ended,
      answered(response) {
        if (scope.isOver() && !errorUsers.includes(response.resultCode)) return;
        const answer = readAnswer<Answer<F>>(response);
        if (isSuccess(response.resultCode)) return done(answer);
        serviceReturnFailure(answer, failed, dialog);
      },
      failed(problem) {
        if (scope.isOver()) return;
        if (shouldShowDialog(dialog)) onFailure(problem, dialog);
        failed?.();
      },
    });
  }

  /** Commits a transaction whose code was entered on the app's own OTP page. */
  function queryDoTransactionFunction<F extends FunctionName>(
    fn: F,
    data: Request<F>,
    done: (answer: Answer<F>) => void,
    failed: (answer: Answer<F>) => void = loadHome,
    signed?: Signed,
  ): void {
    const answered = (response: Reply) => {
      const code = response.resultCode;
      const answer = readAnswer<Answer<F>>(response);
      if (isSuccess(code)) done(answer);
      else if (errorUsers.includes(code)) checkLogout(answer);
      else if (continueTransactionCodes.includes(code)) {
        setOTPCountDownContinue();
        popUp(answer.resultDesc, { label: getText("common.tryagain"), handler: () => askForCodeAgain(data) });
      } else {
        stopCountdown();
        popUp(answer.resultDesc, { handler: () => failed(answer) });
      }
    };
    setOTPCountDownPause();
    const noAnswer = (problem?: unknown) => {
      setOTPCountDownContinue();
      onFailure(problem, DIALOG_MODE.ALWAYS);
    };
    call(fn, data, { signed, timeout: TRANS_TIMEOUT, answered, failed: noAnswer });
  }

  return { alias, getName, queryFunction, queryDoTransactionFunction, carry };
}

function askForCodeAgain(data: DirectParts): void {
  const again = data.reCallFunctionName;
  const goOn = (...result: unknown[]) => (typeof again === "string" ? callNamed(again, result) : exec(again, ...result));
  if (data.authType && Number(data.authType) === 0) reOpenOTPPageAuto(data as OtpInit, goOn);
  else clearOTPValue();
}

function pingService(): void {
  callAdapter(
    { adapter: TransactionService.getName(), procedure: "TransactionService_pingService", parameters: [] },
    {
      timeout: 30_000,
      onSuccess: () => log("ping service successfully"),
      onFailure: (problem) => log(`ping service failure: ${JSON.stringify(problem)}`),
    },
  );
}

type Failed = (problem?: unknown) => void;

export function callAdapter(
  call: { adapter: string; procedure: string; parameters: unknown[]; path?: string },
  options: { timeout: number; onSuccess?: (answer: unknown) => void; onFailure?: Failed },
): void {
  const path = ["/adapters", call.adapter, call.path, call.procedure].filter(Boolean).join("/");
  const params = JSON.stringify(call.parameters);
  adapterRequest({ path, params, timeout: options.timeout }, options.onSuccess, options.onFailure);
}

const FAILURE_TEXTS: Record<string, "mes.time_out" | "mes.system_error" | undefined> = {
  REQUEST_TIMEOUT: "mes.time_out",
  REQUEST_SERVICE_NOT_FOUND: "mes.system_error",
};

/** Tells the customer, or `overrideCallback`, why the platform got no answer. */
export function onFailure(
  err?: unknown,
  showDlgOn?: DialogMode,
  overrideCallback?: (failure: { resultDesc: string }) => void,
): void {
  const { errorCode, errorMsg } = isObject(err) ? err : {};
  if (!errorCode || !errorMsg) {
    internetOrServiceUnavailble(showDlgOn);
    return;
  }
  const tell = (resultDesc: string, title?: string) => {
    if (overrideCallback) overrideCallback({ resultDesc });
    else popUp(resultDesc, { title });
  };
  const tellOfHost = (network?: { isNetworkConnected: boolean }) => {
    if (!overrideCallback && !shouldShowDialog(showDlgOn)) return;
    if (network?.isNetworkConnected) tell(getText("mes.unresponsive_host"));
    else tell(getText("mes.connect_error"), say("Lỗi kết nối", "No connection"));
  };
  if (errorCode === "UNRESPONSIVE_HOST") networkState(tellOfHost);
  else tell(getText(entryOf(FAILURE_TEXTS, errorCode) ?? "mes.service_error"));
}

export function internetOrServiceUnavailble(showDlgOn?: DialogMode, callback?: () => void): void {
  networkState((network) => {
    if (!shouldShowDialog(showDlgOn)) return callback?.();
    popUp(getText(network?.isNetworkConnected ? "mes.service_error" : "mes.connect_error"), { handler: callback });
  });
}
