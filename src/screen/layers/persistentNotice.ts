import { type Scope, sessionScope } from "../../core/scope.ts";
import { ignoreEarlyTaps } from "../place/tapGuard.ts";
import { assumeDialogsClosed, topDialog } from "../place/waiting.ts";
import { confirmEvenIfLate, type DialogOptions, openTwoButtonDialog, popUp } from "./dialogs.ts";

interface PersistentNoticeOptions extends DialogOptions {
  /** True for a question. A push with a button waits until it is answered. If it was seen twice without an answer, `handlerClose` runs. */
  isQuestion?: true;
}

interface Notice {
  show(): void;
  /** Removes the notice as if the customer had closed it or, if it is a question, declined. */
  assumeRead(): void;
  timesShown: number;
  /** Once it has ended, the notice isn't shown again. */
  scope: Scope;
  /** The dialog that showed it last. */
  dialog?: Scope;
}

/** The notices that the customer hasn't closed. The newest is the last. */
let unclosed: Notice[] = [];
let shownAt = 0;

/**
 * Adds a notice, and returns a function that shows it. From now on, each tap or back key only shows the notice, until the customer has
 * tapped its button or seen it twice, or `scope` has ended.
 */
export function addPersistentNotice(msg: string, options: PersistentNoticeOptions, scope: Scope): () => void {
  const closeThen = (handler?: () => void) => () => {
    // Native may answer twice if it was shown twice
    if (!unclosed.includes(notice)) return;
    unclosed = unclosed.filter((other) => other !== notice);
    if (!scope.isOver()) handler?.();
    // Another notice may have waited for this one
    newestUnclosed()?.show();
  };
  const notShown = () => {
    shownAt = 0;
    notice.timesShown -= 1;
  };
  const buttons = { ...options, handler: closeThen(options.handler), handlerClose: closeThen(options.handlerClose), notShown };
  const show = () => {
    // Two at once would be read in the wrong order
    if (unclosed.some(({ dialog, scope }) => dialog?.isOver() === false && !scope.isOver())) return;
    shownAt = Date.now();
    notice.timesShown += 1;
    if (options.isQuestion) confirmEvenIfLate(msg, buttons);
    else (options.labelClose ? openTwoButtonDialog : popUp)(msg, buttons);
    notice.dialog = topDialog();
  };
  const assumeRead = options.isQuestion ? buttons.handlerClose : buttons.handler;
  const notice: Notice = { scope, show, assumeRead, timesShown: 0 };
  unclosed.push(notice);
  return show;
}

/** Shows a message about an outcome that no page shows. If it disappears unread, the customer's next tap shows it again. */
export const showPersistentNotice = (msg: string, options: PersistentNoticeOptions = {}): void =>
  addPersistentNotice(msg, options, sessionScope())();

function newestUnclosed(): Notice | undefined {
  unclosed = unclosed.filter(({ scope }) => !scope.isOver());
  return unclosed.at(-1);
}

/** Shows the persistent notice that the customer hasn't closed. Returns true if there was one. The caller must then do nothing else. */
export function showUnclosedNotice(): boolean {
  const newest = newestUnclosed();
  assumeDialogsClosed();
  if (!newest) return false;
  // The second of two quick taps shows nothing more, and the customer can't have read it so soon
  if (Math.abs(Date.now() - shownAt) <= 1000) newest.timesShown = 0;
  else if (newest.timesShown > 1) {
    // `assumeRead` may open another page, and the next tap isn't meant for that
    ignoreEarlyTaps();
    newest.assumeRead();
  } else newest.show();
  return true;
}

/** From now on, each tap only shows the persistent notice while one is unclosed. `startPages` calls this function after `startTapGuard`. */
export function startPersistentNotices(): void {
  addEventListener(
    "click",
    (event) => {
      if (!showUnclosedNotice()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    { capture: true },
  );
}
