import { readAnswer } from "../core/answer.ts";
import { attempt } from "../core/attempt.ts";
import { sessionEndCodes } from "../core/constants.ts";
import { type Scope, sessionScope } from "../core/scope.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { type DialogMode, isSuccess, makeBankDialog, runDone, showNoAnswer, showRefusal } from "./failures.ts";
import type { Answer, BankRequest, FunctionName, Reply, SendOptions } from "./functions.ts";
import { type SentRequest, sendRequest, type Transport } from "./requests.ts";

/** What happens with the answer to a query. */
export interface QueryHandling<F extends FunctionName> extends SendOptions {
  done(answer: Answer<F>): void;
  /**
   * Runs after a refusal, or without `answer` when none came; `problem` is then native's own text, if it has one. If a dialog tells the
   * customer, runs once they have closed it, but never if they do so by Android's back key.
   */
  failed?(answer?: Answer<F>, problem?: unknown): void;
  /** What takes the query to the bank. By default `envelopeTransport`. */
  transport?: Transport;
  /**
   * Runs in place of the dialog in which the bank asks the customer something first, or ends the service. `tell` opens that dialog. `done`
   * follows only if they agree.
   */
  interrupted?(answer: Answer<F>, tell: () => void): void;
  /** Where a failure shows its dialog. By default everywhere. */
  dialog?: DialogMode;
  /** Once this is over, the answer is dropped, unless it says that the session has ended. */
  scope?: Scope;
  /** Runs once when the request has ended, even if neither `done` nor `failed` does. */
  ended?(): void;
}

/**
 * Asks the bank, and shows the customer why if that fails. Screens use `ask` and `load` of their visit instead, which drop answers that
 * aren't wanted any more.
 */
export function query<F extends FunctionName>(fn: F, request: BankRequest<F>, handling: QueryHandling<F>): SentRequest {
  const { transport, signed, timeout, failed, dialog, scope = sessionScope(), ended } = handling;
  return sendRequest(fn, request, {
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
export const askQuietly = <F extends FunctionName>(fn: F, request: BankRequest<F>, done: Done<F>): void =>
  sendQuietly(fn, request, done, signOutIfSessionEnded);

/** Asks the bank while the customer reads a receipt. Shows no failure, not even the end of the session: `done` then gets undefined. */
export const askOverReceipt = <F extends FunctionName>(fn: F, request: BankRequest<F>, done: Done<F>): void =>
  sendQuietly(fn, request, done);

function sendQuietly<F extends FunctionName>(
  fn: F,
  request: BankRequest<F>,
  done: Done<F>,
  refused?: (response: Reply) => void,
): void {
  sendRequest(fn, request, {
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
