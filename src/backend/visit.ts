import { begin, type Scope, thisSession } from "../core/scope.ts";
import { arriveAt, moveOn, thisPlace, whileOnPage } from "../screen/place/place.ts";
import { wait } from "../screen/place/waiting.ts";
import { isPageClosed } from "./closedPage.ts";
import type { DialogMode } from "./failures.ts";
import type { Answer, Ask, FunctionName, RequestParts, Sending } from "./functions.ts";
import { query as byEnvelope, type Messenger } from "./query.ts";

/** What becomes of a question. */
export interface Question<F extends FunctionName> extends Sending {
  done(answer: Answer<F>): void;
  /** An ordinary refusal, or no answer and native's own words on that, if it has any. Runs after the customer has been told. */
  failed?(answer?: Answer<F>, problem?: unknown): void;
  /** They have been asked for something else first, and stay on a page that lacks the answer. Without it `load` counts that as failed. */
  stayed?(): void;
  /** Which failures are told; all when nothing is said. `DIALOG_MODE.HIDDEN` leaves the telling to `failed`. */
  dialog?: DialogMode;
  /** What it is about: a later question about the same matter overtakes it. */
  about?: string;
}

/**
 * One visit to a service. Its questions go through it, so that an answer never reaches a customer who has left, or who has asked
 * for something else meanwhile, and never leaves the loading indicator on.
 */
export interface Visit {
  /** Asks the bank while the customer waits. Once they have gone to another page or given up, the answer changes nothing. */
  ask<F extends FunctionName>(fn: F, request: Ask<F> & RequestParts, question: Question<F>): void;
  /**
   * Asks for what a page fills in by itself: nobody waits, and the answer counts as long as the visit lasts. `ended` runs once when the
   * question is over, whatever has become of it.
   */
  load<F extends FunctionName>(fn: F, request: Ask<F> & RequestParts, question: Question<F> & { ended?(): void }): void;
  /** Wraps a callback of native's (a picker, a list, a configuration entry) in the same way as `ask` does for the bank. */
  here<A extends unknown[]>(f: (...answer: A) => void, about?: string): (...answer: A) => void;
  /** Whatever has been asked about it is no longer wanted. */
  forget(about: string): void;
  isOver(): boolean;
}

/** By the page that a service opens with. The next visit to it ends the one before. */
const visits = new Map<string, Scope>();

/** The customer opens a service: whatever they waited for before is no longer wanted. */
export function startVisit(page: string, query: Messenger = byEnvelope): Visit {
  const visit = begin(thisSession());
  const questions = new Map<string, Scope>();
  visits.get(page)?.end();
  visits.set(page, visit);
  moveOn();
  arriveAt(page);

  const beginQuestion = (about?: string, ...around: Scope[]) => {
    const question = begin(visit, ...around);
    if (about) {
      questions.get(about)?.end();
      questions.set(about, question);
    }
    return question;
  };

  return {
    isOver: visit.isOver,
    forget: (about) => questions.get(about)?.end(),
    ask(fn, request, { about, ...question }) {
      if (isPageClosed()) return;
      const scope = beginQuestion(about, thisPlace());
      // What follows an answer may wait for something else: the indicator then stays on without a flicker
      query(fn, request, { ...question, scope, ended: wait(scope) });
    },
    load(fn, request, { about, ...question }) {
      const scope = beginQuestion(about);
      query(fn, request, { dialog: page, stayed: question.failed, ...question, scope, isInView: whileOnPage() });
    },
    here(f, about) {
      const scope = beginQuestion(about, thisPlace());
      return (...answer) => {
        if (!scope.isOver()) f(...answer);
      };
    },
  };
}

/**
 * Asks the bank for something that opens from wherever the customer is, such as the details behind a message. Once they have gone
 * elsewhere or given up, the answer changes nothing.
 */
export function askHere<F extends FunctionName>(
  fn: F,
  request: Ask<F> & RequestParts,
  question: Omit<Question<F>, "about">,
): void {
  byEnvelope(fn, request, { ...question, scope: thisPlace(), ended: wait() });
}
