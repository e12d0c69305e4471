import { readAnswer } from "../core/answer.ts";
import { attempt } from "../core/attempt.ts";
import { errorConfirm, errorUsers } from "../core/constants.ts";
import { type Scope, thisSession } from "../core/scope.ts";
import { loadHome } from "../screen/pages/home.ts";
import { checkLogout } from "../session/session.ts";
import { agreeOrLeave, type DialogMode, deliver, isSuccess, leadOut, tellNoAnswer, tellRefusal } from "./failures.ts";
import type { Answer, Ask, FunctionName, Reply, RequestParts, Sending } from "./functions.ts";
import { type Carrier, type Sent, send } from "./requests.ts";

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
  /** Whether the page that it is for is before the customer: no refusal leads them away from another. */
  isInView?(): boolean;
  /** Once it is over, the answer matters to nobody. Only the end of a session always does. */
  scope?: Scope;
  /** Runs once when the question is over, whatever has become of it. */
  ended?(): void;
}

/** Asks the back end. Screens ask through their visit, which says what is still wanted. */
export function query<F extends FunctionName>(fn: F, ask: Request<F>, handling: Handling<F>): Sent {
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
      if (!scope.isOver()) tellNoAnswer(problem, dialog, () => failed?.(undefined, problem));
    },
  });
}

type IfAny<F extends FunctionName> = (answer?: Answer<F>) => void;

/** Carries questions to the bank. */
export type Messenger = typeof query;

/** For an answer that the customer can do without: when there is none they hear nothing of it, unless their session has ended. */
export const askQuietly = <F extends FunctionName>(fn: F, ask: Request<F>, done: IfAny<F>): void =>
  askAside(fn, ask, done, checkLogout);

/** The same while they read a receipt: not even the end of their session takes that from them. */
export const askOverReceipt = <F extends FunctionName>(fn: F, ask: Request<F>, done: IfAny<F>): void => askAside(fn, ask, done);

function askAside<F extends FunctionName>(fn: F, ask: Request<F>, done: IfAny<F>, refused?: (response: Reply) => void): void {
  send(fn, ask, {
    answered: (response) => {
      const answer = isSuccess(response.resultCode) ? readAnswer<Answer<F>>(response) : undefined;
      attempt(() => done(answer), done);
      if (!answer) refused?.(readAnswer<Reply>(response));
    },
    failed: () => done(),
  });
}

function routeAnswer<F extends FunctionName>(response: Reply, handling: Handling<F>, scope: Scope): void {
  const { failed, ledOut, stayed, dialog, isInView } = handling;
  const code = response.resultCode;
  const answer = readAnswer<Answer<F>>(response);
  if (isSuccess(code)) return deliver(answer, handling);
  const text = answer.resultDesc;
  if (errorUsers.includes(code)) checkLogout(answer);
  else if (isInView?.() === false) tellRefusal(answer, failed, dialog);
  else if (errorConfirm.includes(code)) agreeOrLeave(text, scope, loadHome, () => deliver(answer, handling));
  else if (leadOut(code, text, scope, () => stayed?.(answer))) ledOut?.(String(code));
  else tellRefusal(answer, failed, dialog);
}
