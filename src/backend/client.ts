import { continueTransactionCodes, errorConfirm, errorEKYC, errorUsers, goHomeCode } from "../core/constants.ts";
import { state } from "../core/state.ts";
import { removeNil } from "../core/values.ts";
import { clearOTPInput, closeOTP, continueTimer, hideLoading, pauseTimer } from "../native/plugins.ts";
import { confirm, popUp } from "../screen/layers/dialogs.ts";
import { backPage, loadHome } from "../screen/pages/navigation.ts";
import { checkLogout } from "../session/session.ts";
import { getText } from "../texts/texts.ts";
import { stopCountdown } from "./countdown.ts";
import { type DialogMode, isSuccess, serviceResultError, serviceReturnFailure } from "./failures.ts";
import type { Answer, Ask, FunctionName, PartialHeader, Reply, RequestParts } from "./functions.ts";
import { drop, openGuard, type Sent, send } from "./requests.ts";

export { type DialogMode, serviceResultError, serviceReturnFailure } from "./failures.ts";
export { callAPI, isGuardOpen, openGuard, type Sent } from "./requests.ts";

type Request<F extends FunctionName> = Ask<F> & RequestParts;

/**
 * Asks the back end. The caller shows the loading indicator before and hides it in `done`; every other road hides it here.
 * The record `ask` itself is completed and sent. `failed` gets an ordinary refusal, after its dialog if there is one, and
 * with `flag` also learns, without an answer, that there was no connection.
 *
 * Gives nothing when the guard against repeated requests has dropped the call: then no callback ever runs.
 */
export function query<F extends FunctionName>(
  fn: F,
  ask: Request<F>,
  done: (answer: Answer<F>) => void,
  failed?: (answer?: Answer<F>) => void,
  dialog?: DialogMode,
  flag?: boolean,
): Sent | undefined {
  return send(fn, ask, {
    answered: (response) => routeAnswer(response, done, failed, dialog),
    failed: (problem) => {
      hideLoading();
      if (flag) failed?.();
      else serviceResultError(problem);
    },
  });
}

/** The same for a read that the customer's own tap starts: it goes out although another request is young. */
export const ask: typeof query = (...args) => {
  openGuard();
  return query(...args);
};

/** For an answer that the customer can do without: when there is none, for whatever reason, they hear nothing of it. */
export function askQuietly<F extends FunctionName>(fn: F, ask: Request<F>, done: (answer?: Answer<F>) => void): void {
  openGuard();
  send(fn, ask, {
    answered: (response) => done(isSuccess(response.resultCode) ? (removeNil(response) as Answer<F>) : undefined),
    failed: () => done(),
  });
}

const leadsHome = (code: unknown) => goHomeCode.includes(code) || code === "ZLV-9999";

function routeAnswer<A extends Reply>(
  response: Reply,
  done: (answer: A) => void,
  failed?: (answer: A) => void,
  dialog?: DialogMode,
): void {
  const code = response.resultCode;
  const answer = removeNil(response) as A;
  if (isSuccess(code)) {
    done(answer);
    return;
  }
  hideLoading();
  const text = answer.resultDesc;
  if (errorUsers.includes(code)) checkLogout(answer);
  else if (errorConfirm.includes(code)) agreeOrLeave(text, loadHome, () => done(answer));
  else if (errorEKYC.includes(code)) agreeOrLeave(text, loadHome);
  else if (code === "CATEGORY-ACCESS-DENIED") popUp(text, { label: getText("common.back"), handler: () => backPage() });
  else if (leadsHome(code)) popUp(text, { label: getText("common.close_return"), handler: () => loadHome() });
  else serviceReturnFailure(answer, failed, dialog);
}

function agreeOrLeave(text: string | undefined, leave: () => void, agreed?: () => void): void {
  confirm(text, {
    label: getText("common.agree"),
    handler: agreed,
    labelClose: getText("common.cancel"),
    handlerClose: () => leave(),
  });
}

/** The last commit of each transaction, by function and id. */
const commits = new Map<string, Sent>();

/**
 * Sends the commit of a transaction while native's OTP screen may still be open, and closes that screen when the commit has
 * ended. A refused code can be entered again there. The same commit isn't sent again unless it was refused, whatever the
 * guard says. `failed` runs after the last dialog; without it the app goes home. `done` runs at every success, however late.
 */
export function queryDoVerify<F extends FunctionName>(
  fn: F,
  ask: Request<F>,
  done: (answer: Answer<F>) => void,
  failed: () => void = loadHome,
): Sent | undefined {
  const { header, transId, otpId }: { header?: PartialHeader; transId?: unknown; otpId?: unknown } = ask;
  const id = header?.transId || transId || otpId;
  const transaction = [state.session, fn, id].join(" ");
  const earlier = commits.get(transaction)?.state ?? "answered";
  // Without an id nobody can tell whether it is the same, once the earlier one is over
  if (earlier === "out" || (id && earlier !== "answered")) return drop(fn);

  const customer = state.USER;
  const finish = (response: Reply) => {
    if (sent) sent.state = "carried out";
    afterClosingOTP(() => done(removeNil(response) as Answer<F>));
  };
  const sent = send(fn, ask, {
    handedOver: pauseTimer,
    answered: (response) => {
      hideLoading();
      if (isSuccess(response.resultCode)) finish(response);
      else routeRefusedCommit(removeNil(response), response.resultCode, failed);
    },
    failed: (problem) => {
      hideLoading();
      // The success may come while the dialog stands: its result page must stay
      const leave = () => sent?.state !== "carried out" && loadHome();
      afterClosingOTP(() => serviceResultError(problem, 0, leave));
    },
    // The money has moved all the same, and the customer must learn of it; nobody else may
    late: (response) => {
      if (isSuccess(response.resultCode) && (!state.USER || state.USER === customer)) finish(response);
    },
  });
  if (sent) commits.set(transaction, sent);
  return sent;
}

function routeRefusedCommit(answer: Reply, code: unknown, failed: () => void): void {
  const text = answer.resultDesc;
  const leave = () => {
    loadHome();
    closeOTP(loadHome);
  };
  const end = (handler: () => void) => popUp(text, { label: getText("common.close_return"), handler });

  if (errorUsers.includes(code)) checkLogout(answer);
  else if (continueTransactionCodes.includes(code)) popUp(text, { label: getText("common.tryagain"), handler: askForCodeAgain });
  else if (leadsHome(code) || code === "OTP_FAIL_OVER_INPUT") end(leave);
  else if (errorEKYC.includes(code)) agreeOrLeave(text, leave);
  else {
    stopCountdown();
    end(() => afterClosingOTP(failed));
  }
}

function askForCodeAgain(): void {
  setTimeout(() => {
    clearOTPInput();
    continueTimer();
  }, 1000);
}

const CLOSING_TAKES_AT_MOST = 3000;

/** Goes on once native has closed its OTP screen, and also when it never says so: the customer waits for the outcome. */
function afterClosingOTP(goOn: () => void): void {
  let gone = false;
  const once = () => {
    if (gone) return;
    gone = true;
    goOn();
  };
  setTimeout(once, CLOSING_TAKES_AT_MOST);
  closeOTP(once);
}
