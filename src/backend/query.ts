import { readAnswer } from "../core/answer.ts";
import { attempt } from "../core/attempt.ts";
import { sessionEndCodes } from "../core/constants.ts";
import { type Scope, sessionScope } from "../core/scope.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { isSuccess, makeRefusalDialogOpener, type PageFilter, runDone, showNoAnswer, showRefusal } from "./failures.ts";
import type { Answer, AnyAnswer, BankRequest, FunctionName, SendOptions } from "./functions.ts";
import { type SentRequest, sendRequest, type Transport } from "./requests.ts";

export interface QueryOptions<F extends FunctionName> extends SendOptions {
  done(answer: Answer<F>): void;
  /** Runs once the dialog on the failure is closed, but not by Android's back key. `answer` is missing if none came. */
  failed?(answer?: Answer<F>, problem?: unknown): void;
  /** What takes the query to the bank. By default `envelopeTransport`. */
  transport?: Transport;
  /** Runs when the bank asks the customer to agree to something, or ends the service. The dialog only opens if you call `openDialog`. */
  interrupted?(answer: Answer<F>, openDialog: () => void): void;
  /** Where a failure shows its dialog. By default everywhere. */
  dialog?: PageFilter;
  /** Once this scope has ended, the answer is dropped, unless it says that the session has ended. */
  scope?: Scope;
  /** Runs once when the request has ended, whatever the outcome. */
  ended?(): void;
}

/** Sends a request to the bank and shows why if it fails. Screens use `ask` or `load` of a visit, which drop answers that come too late. */
export function query<F extends FunctionName>(fn: F, request: BankRequest<F>, options: QueryOptions<F>): SentRequest {
  const { transport, signed, timeout, failed, dialog, scope = sessionScope(), ended } = options;
  return sendRequest(fn, request, {
    transport,
    signed,
    timeout,
    ended,
    answered: (response) => {
      if (!scope.isOver() || sessionEndCodes.includes(response.resultCode)) handleAnswer(response, options, scope);
    },
    unanswered: (problem) => {
      if (!scope.isOver()) showNoAnswer(problem, dialog, () => failed?.(undefined, problem));
    },
  });
}

type Done<F extends FunctionName> = (answer?: Answer<F>) => void;

/** What sends queries to the bank: `query`, or `queryFunction` of an adapter's service. */
export type QueryFunction = typeof query;

/**
 * Asks the bank in the background, without showing failures other than the end of the session. `done` runs wherever the customer is by
 * then, and gets undefined if the request has failed.
 */
export const askQuietly = <F extends FunctionName>(fn: F, request: BankRequest<F>, done: Done<F>): void =>
  sendQuietly(fn, request, done, signOutIfSessionEnded);

/**
 * Asks the bank while the customer reads a receipt, without showing any failure. `done` runs even if they have left the receipt, and gets
 * undefined if the request has failed.
 */
export const askOverReceipt = <F extends FunctionName>(fn: F, request: BankRequest<F>, done: Done<F>): void =>
  sendQuietly(fn, request, done);

function sendQuietly<F extends FunctionName>(
  fn: F,
  request: BankRequest<F>,
  done: Done<F>,
  refused?: (response: AnyAnswer) => void,
): void {
  sendRequest(fn, request, {
    answered: (response) => {
      const answer = isSuccess(response.resultCode) ? readAnswer<Answer<F>>(response) : undefined;
      attempt(() => done(answer), done);
      if (!answer) refused?.(readAnswer<AnyAnswer>(response));
    },
    unanswered: () => done(),
  });
}

function handleAnswer<F extends FunctionName>(response: AnyAnswer, options: QueryOptions<F>, scope: Scope): void {
  const { failed, interrupted = (_, openDialog) => openDialog(), dialog } = options;
  const answer = readAnswer<Answer<F>>(response);
  const succeed = () => runDone(answer, options);
  const openDialog = makeRefusalDialogOpener(answer, scope, succeed);
  if (isSuccess(response.resultCode)) succeed();
  else if (sessionEndCodes.includes(response.resultCode)) signOutIfSessionEnded(answer);
  else if (openDialog) interrupted(answer, openDialog);
  else showRefusal(answer, failed, dialog);
}
