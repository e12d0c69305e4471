import { readAnswer } from "../core/answer.ts";
import { attempt } from "../core/attempt.ts";
import { sessionEndCodes } from "../core/constants.ts";
import { type Scope, sessionScope } from "../core/scope.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { type DialogMode, isSuccess, makeBankDialog, runDone, showNoAnswer, showRefusal } from "./failures.ts";
import type { Answer, Ask, FunctionName, Reply, RequestParts, Sending } from "./functions.ts";
import { type SentRequest, sendRequest, type Transport } from "./requests.ts";

type Request<F extends FunctionName> = Ask<F> & RequestParts;

/** What happens with the answer to a query. */
export interface QueryHandling<F extends FunctionName> extends Sending {
  done(answer: Answer<F>): void;
  /** Runs after the dialog on a refusal, or without `answer` if there was none: `problem` is native's own text on that. */
  failed?(answer?: Answer<F>, problem?: unknown): void;
  /** Takes the place of the envelope. */
  transport?: Transport;
  /**
   * Runs in place of the dialog in which the bank asks something first or ends the service. `tell` opens it, and `done` follows only if the
   * customer agrees.
   */
  interrupted?(answer: Answer<F>, tell: () => void): void;
  /** Where a failure shows its dialog. By default everywhere. */
  dialog?: DialogMode;
  /** Once this is over, the answer is dropped, unless it says that the session has ended. */
  scope?: Scope;
  /** Runs once at the end, whatever the outcome. */
  ended?(): void;
}

/** Sends a query to the bank. Screens use `ask` and `load` of their visit, which drops the answers that aren't wanted any more. */
export function query<F extends FunctionName>(fn: F, ask: Request<F>, handling: QueryHandling<F>): SentRequest {
  const { transport, signed, timeout, failed, dialog, scope = sessionScope(), ended } = handling;
  return sendRequest(fn, ask, {
    transport,
    signed,
    timeout,
    ended,
    answered: (response) => {
      if (!scope.isOver() || sessionEndCodes.includes(response.resultCode)) routeAnswer(response, handling, scope);
    },
    failed: (problem) => {
      if (!scope.isOver()) showNoAnswer(problem, dialog, () => failed?.(undefined, problem));
    },
  });
}

type Done<F extends FunctionName> = (answer?: Answer<F>) => void;

/** Sends queries to the bank: `query`, or an adapter's function in its place. */
export type QueryFunction = typeof query;

/** Asks the bank without showing failures: `done` then gets undefined. Only the end of the session is shown. */
export const askQuietly = <F extends FunctionName>(fn: F, ask: Request<F>, done: Done<F>): void =>
  sendQuietly(fn, ask, done, signOutIfSessionEnded);

/** Asks the bank without showing failures, not even the end of the session: nothing may cover the receipt that the customer reads. */
export const askOverReceipt = <F extends FunctionName>(fn: F, ask: Request<F>, done: Done<F>): void => sendQuietly(fn, ask, done);

function sendQuietly<F extends FunctionName>(fn: F, ask: Request<F>, done: Done<F>, refused?: (response: Reply) => void): void {
  sendRequest(fn, ask, {
    answered: (response) => {
      const answer = isSuccess(response.resultCode) ? readAnswer<Answer<F>>(response) : undefined;
      attempt(() => done(answer), done);
      if (!answer) refused?.(readAnswer<Reply>(response));
    },
    failed: () => done(),
  });
}

function routeAnswer<F extends FunctionName>(response: Reply, handling: QueryHandling<F>, scope: Scope): void {
  const { failed, interrupted = (_, tell) => tell(), dialog } = handling;
  const answer = readAnswer<Answer<F>>(response);
  const goOn = () => runDone(answer, handling);
  const interrupt = makeBankDialog(answer, scope, goOn);
  if (isSuccess(response.resultCode)) goOn();
  else if (sessionEndCodes.includes(response.resultCode)) signOutIfSessionEnded(answer);
  else if (interrupt) interrupted(answer, interrupt);
  else showRefusal(answer, failed, dialog);
}
