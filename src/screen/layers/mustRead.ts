import { type Scope, thisSession } from "../../core/scope.ts";
import { noDialogLeft, topDialog } from "../place/waiting.ts";
import { offer, type PopupOption, popUp } from "./dialogs.ts";

interface Notice {
  show(): void;
  holds: Scope;
  /** In which it stands before the customer. */
  dialog?: Scope;
}

/** The newest last. */
let unread: Notice[] = [];
let shownAt = 0;

/**
 * Gives what shows a notice that nobody may miss. Native may fail at that, or lose the answer: until the customer has closed it,
 * their next tap shows it again in place of what it would do, and so does the back key. With a `labelClose` it has two buttons.
 * Once `holds` is over, it is no longer so.
 */
export function mustRead(msg: string, option: PopupOption, holds: Scope): () => void {
  const read = (goOn?: () => void) => () => {
    // An answer that was late has made them read it twice
    if (!unread.includes(notice)) return;
    unread = unread.filter((other) => other !== notice);
    if (!holds.isOver()) goOn?.();
    // What has come meanwhile
    newestUnread()?.show();
  };
  const notShown = () => {
    shownAt = 0;
  };
  const told = { ...option, handler: read(option.handler), handlerClose: read(option.handlerClose), notShown };
  const show = () => {
    // Over an older one it would be read first, and the last word would be the old one
    if (unread.some(({ dialog, holds }) => dialog?.isOver() === false && !holds.isOver())) return;
    shownAt = Date.now();
    (option.labelClose ? offer : popUp)(msg, told);
    notice.dialog = topDialog();
  };
  const notice: Notice = { holds, show };
  unread.push(notice);
  return show;
}

/** Shows it at once, to whoever is signed in now: what has become of an order, where no page tells it. */
export const tellSurely = (msg: string, option: PopupOption = {}): void => mustRead(msg, option, thisSession())();

function newestUnread(): Notice | undefined {
  unread = unread.filter(({ holds }) => !holds.isOver());
  return unread.at(-1);
}

/** False when the customer has read everything. */
export function showUnread(): boolean {
  const newest = newestUnread();
  noDialogLeft();
  // The second of two quick taps shows nothing more
  if (Date.now() - shownAt > 1000) newest?.show();
  return newest !== undefined;
}

/** To be called once the taps that come too early are dropped: those show nothing. */
export function startNotices(): void {
  addEventListener(
    "click",
    (event) => {
      if (!showUnread()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    { capture: true },
  );
}
