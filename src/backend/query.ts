import { readAnswer } from "../core/answer.ts";
import { attempt } from "../core/attempt.ts";
import { errorUsers } from "../core/constants.ts";
import { type Scope, sessionScope } from "../core/scope.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { type DialogMode, isSuccess, makeBankDialog, runDone, showNoAnswer, showRefusal } from "./failures.ts";
import type { Answer, Ask, FunctionName, Reply, RequestParts, Sending } from "./functions.ts";
import { type SentRequest, sendRequest, type Transport } from "./requests.ts";

type Request<F extends FunctionName> = Ask<F> & RequestParts;

/** What becomes of a question to the back end. */
export interface QueryHandling<F extends FunctionName> extends Sending {
  done(answer: Answer<F>): void;
  /** An ordinary refusal, or no answer and native's own words on that, if it has any. Runs after the dialog if there is one. */
  failed?(answer?: Answer<F>, problem?: unknown): void;
  /** Takes the request there in place of the envelope. */
  by?: Transport;
  /**
   * Runs in place of a dialog in which the bank asks something first, or ends the service; `tell` brings it up. An answer only comes
   * when the customer agrees to go on.
   */
  interrupted?(answer: Answer<F>, tell: () => void): void;
  /** On which pages a failure is told; everywhere when nothing is said. */
  dialog?: DialogMode;
  /** Once it is over, the answer matters to nobody. Only the end of a session always does. */
  scope?: Scope;
  /** Runs once when the question is over, whatever has become of it. */
  ended?(): void;
}

/** Asks the back end. Screens ask through their visit, which says what is still wanted. */
export function query<F extends FunctionName>(fn: F, ask: Request<F>, handling: QueryHandling<F>): SentRequest {
  const { by, signed, timeout, failed, dialog, scope = sessionScope(), ended } = handling;
  return sendRequest(fn, ask, {
    by,
    signed,
    timeout,
    ended,
    answered: (response) => {
      if (!scope.isOver() || errorUsers.includes(response.resultCode)) routeAnswer(response, handling, scope);
    },
    failed: (problem) => {
      if (!scope.isOver()) showNoAnswer(problem, dialog, () => failed?.(undefined, problem));
    },
  });
}

type OptionalAnswer<F extends FunctionName> = (answer?: Answer<F>) => void;

/** Carries questions to the bank. */
export type QueryFunction = typeof query;

/** For an answer that the customer can do without: when there is none they hear nothing of it, unless their session has ended. */
export const queryQuietly = <F extends FunctionName>(fn: F, ask: Request<F>, done: OptionalAnswer<F>): void =>
  queryWithoutDialogs(fn, ask, done, signOutIfSessionEnded);

/** The same while they read a receipt: not even the end of their session takes that from them. */
export const queryOverReceipt = <F extends FunctionName>(fn: F, ask: Request<F>, done: OptionalAnswer<F>): void =>
  queryWithoutDialogs(fn, ask, done);

function queryWithoutDialogs<F extends FunctionName>(
  fn: F,
  ask: Request<F>,
  done: OptionalAnswer<F>,
  refused?: (response: Reply) => void,
): void {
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
  else if (errorUsers.includes(response.resultCode)) signOutIfSessionEnded(answer);
  else if (interrupt) interrupted(answer, interrupt);
  else showRefusal(answer, failed, dialog);
}
