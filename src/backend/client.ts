import { readAnswer } from "../core/answer.ts";
import { attempt } from "../core/attempt.ts";
import { continueTransactionCodes, errorConfirm, errorEKYC, errorUsers, goHomeCode } from "../core/constants.ts";
import { begin, type Scope, thisSession } from "../core/scope.ts";
import { isEmptyStr } from "../core/values.ts";
import { clearOTPInput, closeOTP, continueTimer, pauseTimer } from "../native/plugins.ts";
import { offer, popUp } from "../screen/layers/dialogs.ts";
import { mustRead, showUnread } from "../screen/layers/mustRead.ts";
import { backPage, forgetPages, loadHome } from "../screen/pages/navigation.ts";
import { holdHere, thisPage } from "../screen/pages/place.ts";
import { checkLogout } from "../session/session.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import { type DialogMode, deliver, isSuccess, serviceResultError, serviceReturnFailure } from "./failures.ts";
import type { Answer, Ask, FunctionName, PartialHeader, Reply, RequestParts, Sending } from "./functions.ts";
import { type Carrier, drop, openGuard, type Sent, send } from "./requests.ts";

export { type DialogMode, failureText, serviceResultError, serviceReturnFailure, tellFailure } from "./failures.ts";
export { callAPI, isGuardOpen, openGuard, type Sent } from "./requests.ts";

type Request<F extends FunctionName> = Ask<F> & RequestParts;

/** What becomes of a question to the back end. */
export interface Handling<F extends FunctionName> extends Sending {
  done(answer: Answer<F>): void;
  /** An ordinary refusal, or no answer and native's own words on that, if it has any. Runs after the dialog if there is one. */
  failed?(answer?: Answer<F>, problem?: unknown): void;
  /** Takes the request there in place of the envelope. */
  by?: Carrier;
  /** A refusal that leads the customer out of the service, which they are being told. Nothing more follows for them. */
  ledOut?(code: string): void;
  /** The bank wants something else first, such as an identity check. The customer has read that, and stays where they are. */
  stayed?(answer: Answer<F>): void;
  /** On which pages a failure is told; everywhere when nothing is said. */
  dialog?: DialogMode;
  /** Once it is over, the answer matters to nobody. Only the end of a session always does. */
  scope?: Scope;
  /** Runs once when the question is over, whatever has become of it. */
  ended?(): void;
}

/**
 * Asks the back end. Gives nothing when the guard against repeated requests has dropped the call: then no callback ever runs.
 * Screens ask through their visit, which says what is still wanted.
 */
export function query<F extends FunctionName>(fn: F, ask: Request<F>, handling: Handling<F>): Sent | undefined {
  const { by, signed, timeout, failed, dialog, scope = thisSession(), ended } = handling;
  return send(fn, ask, {
    by,
    signed,
    timeout,
    ended,
    answered: (response) => {
      if (!scope.isOver() || errorUsers.includes(response.resultCode)) routeAnswer(response, handling, scope);
    },
    failed: (problem) => {
      if (!scope.isOver()) serviceResultError(problem, dialog, () => failed?.(undefined, problem));
    },
  });
}

/** The same for a read that the customer's own tap starts: it goes out although another request is young. */
export const ask: typeof query = (...args) => {
  openGuard();
  return query(...args);
};

/** For an answer that the customer can do without: it is never in their way, and when there is none they hear nothing of it. */
export function askQuietly<F extends FunctionName>(fn: F, ask: Request<F>, done: (answer?: Answer<F>) => void): void {
  send(fn, ask, {
    passesGuard: true,
    answered: (response) => {
      const answer = isSuccess(response.resultCode) ? readAnswer<Answer<F>>(response) : undefined;
      attempt(() => done(answer), done);
    },
    failed: () => done(),
  });
}

const leadsHome = (code: unknown) => goHomeCode.includes(code) || code === "ZLV-9999";

function routeAnswer<F extends FunctionName>(response: Reply, handling: Handling<F>, scope: Scope): void {
  const { failed, ledOut, stayed, dialog } = handling;
  const code = response.resultCode;
  const answer = readAnswer<Answer<F>>(response);
  if (isSuccess(code)) return deliver(answer, handling);
  const text = answer.resultDesc;
  if (errorUsers.includes(code)) checkLogout(answer);
  else if (errorConfirm.includes(code)) agreeOrLeave(text, scope, loadHome, () => deliver(answer, handling));
  else if (leadOut(code, text, scope, () => stayed?.(answer))) ledOut?.(String(code));
  else serviceReturnFailure(answer, failed, dialog);
}

/** False for a code that leaves the customer where they are. */
function leadOut(code: unknown, text: string | undefined, scope: Scope, stayed: () => void): boolean {
  if (errorEKYC.includes(code)) agreeOrLeave(text, scope, loadHome, stayed);
  else if (code === "CATEGORY-ACCESS-DENIED") popUp(text, { label: getText("common.back"), handler: () => backPage() });
  else if (leadsHome(code)) popUp(text, { label: getText("common.close_return"), handler: () => loadHome() });
  else return false;
  return true;
}

/** The bank asks, of an answer that matters as long as the scope lasts. */
function agreeOrLeave(text: string | undefined, scope: Scope, leave: () => void, agreed?: () => void): void {
  const ifWanted = (f?: () => void) => () => {
    if (!scope.isOver()) f?.();
  };
  offer(text, {
    label: getText("common.agree"),
    handler: ifWanted(agreed),
    labelClose: getText("common.cancel"),
    handlerClose: ifWanted(leave),
  });
}

/** The last commit of each transaction, by function and id. The bank may count anew for the next customer. */
const commits = new Map<string, Sent>();

/** What becomes of a commit. */
export interface CommitHandling<F extends FunctionName> extends Sending {
  /** The money has moved. Runs at every success, however late; nobody leaves before it has returned. */
  done(answer: Answer<F>): void;
  /** Runs in place of it once the customer has read that nobody knows, and has gone on: they may be paying something else. */
  doneLate?(answer: Answer<F>): void;
  by?: Carrier;
  /** The bank has refused, and nothing moved. Runs after the last dialog; without it the app goes home. */
  refused?(answer: Answer<F>): void;
  /** Nothing moved, and the customer stays where they can confirm again. */
  again?(): void;
  /** Where the customer finds out what has become of it, when nobody knows; their balance when nothing is said. */
  look?: string;
}

/**
 * Sends the commit of a transaction while native's OTP screen may still be open, and closes that screen when the commit has
 * ended. The same commit isn't sent again unless its code was refused, whatever the guard says.
 */
export function queryDoVerify<F extends FunctionName>(fn: F, ask: Request<F>, handling: CommitHandling<F>): Sent | undefined {
  const { header, transId, otpId }: { header?: PartialHeader; transId?: unknown; otpId?: unknown } = ask;
  const id = header?.transId || transId || otpId;
  const transaction = [fn, id].join(" ");
  const last = commits.get(transaction);
  const earlier = last && !last.session.isOver() ? last.state : "answered";
  // Without an id nobody can tell whether it is the same, once the earlier one is over
  if (earlier === "out" || (id && earlier !== "answered")) return drop(fn);

  const customer = user().name;
  // Nobody leaves while the money may be moving
  const [page, letGo] = [thisPage(), holdHere()];
  const doubt = begin(thisSession());
  let hasRead = false;
  const finish = (response: Reply) => {
    if (sent) sent.state = "carried out";
    // The dialog about it may still stand: what follows the success must stay when it is closed
    doubt.end();
    closeOTP(() => {
      try {
        handling.done(readAnswer<Answer<F>>(response));
      } finally {
        letGo();
      }
    });
  };
  const leave = () => {
    hasRead = true;
    loadHome();
  };
  const unknown = () => {
    closePage(page);
    closeOTP(unknownNotice(handling.look, leave, doubt));
    letGo();
  };
  const sent = send(fn, ask, {
    by: handling.by,
    signed: handling.signed,
    timeout: handling.timeout,
    handedOver: pauseTimer,
    answered: (response) => {
      // The empty text is one of the ways in which the bank writes success; no code at all says nothing
      if (response.resultCode !== "" && isEmptyStr(response.resultCode)) return unknown();
      if (isSuccess(response.resultCode)) return finish(response);
      letGo();
      routeRefusedCommit(readAnswer<Answer<F>>(response), response.resultCode, handling);
    },
    failed: unknown,
    // The money has moved all the same, and the customer must learn of it; nobody else may
    late: (response) => {
      if (!isSuccess(response.resultCode) || (user().name && user().name !== customer)) return;
      const hasGoneOn = hasRead || !sent || sent.session.isOver();
      if (!handling.doneLate || !hasGoneOn) return finish(response);
      if (sent) sent.state = "carried out";
      handling.doneLate(readAnswer<Answer<F>>(response));
    },
  });
  if (sent) commits.set(transaction, sent);
  else letGo();
  return sent;
}

/**
 * Nobody knows what has become of an order that was sent from this page: nothing more is carried out here, and no way back leads
 * to another try.
 */
export function closePage(page: Scope): void {
  if (page === thisPage()) forgetPages();
  page.end();
}

/** Whether anything may still be carried out on the page. If not, the customer is told why, or led away once they know. */
export function isPageClosed(): boolean {
  const isClosed = thisPage().isOver();
  if (isClosed) leaveOnceRead();
  return isClosed;
}

export const leaveOnceRead = (): unknown => showUnread() || loadHome();

const lookAtBalance = () =>
  say("Quý khách vui lòng xem lại số dư trước khi giao dịch lại.", "Please look at your balance before you try again.");

/**
 * Without an answer nobody knows whether the money has moved. Told as a failure, it would be paid twice; and whoever is led home
 * without a word pays again, too.
 */
const unknownNotice = (look = lookAtBalance(), read?: () => void, holds = thisSession()): (() => void) =>
  mustRead(`${getText("r.waitResult")}. ${look}`, { label: getText("common.close_return"), handler: read }, holds);

function routeRefusedCommit<F extends FunctionName>(answer: Answer<F>, code: unknown, handling: CommitHandling<F>): void {
  const { refused = loadHome, again } = handling;
  const text = answer.resultDesc;
  const leave = () => {
    loadHome();
    closeOTP();
  };
  const end = (handler: () => void) => popUp(text, { label: getText("common.close_return"), handler, notShown: handler });

  if (errorUsers.includes(code)) checkLogout(answer);
  else if (continueTransactionCodes.includes(code)) {
    again?.();
    popUp(text, { label: getText("common.tryagain"), handler: askForCodeAgain, notShown: askForCodeAgain });
  } else if (leadsHome(code) || code === "OTP_FAIL_OVER_INPUT") end(leave);
  else if (errorEKYC.includes(code)) agreeOrLeave(text, thisSession(), leave, again);
  else end(() => closeOTP(() => refused(answer)));
}

function askForCodeAgain(): void {
  setTimeout(() => {
    clearOTPInput();
    continueTimer();
  }, 1000);
}
