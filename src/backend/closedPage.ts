import type { Scope } from "../core/scope.ts";
import { showUnclosedNotice } from "../screen/layers/persistentNotice.ts";
import { clearHistory } from "../screen/pages/history.ts";
import { openHome } from "../screen/pages/home.ts";
import { isPageShown, pageScope } from "../screen/place/currentPage.ts";
import { openSignInDialog } from "../session/prompt.ts";
import { isSignedIn } from "../session/user.ts";

/** Blocks further payments and orders on a page after an unknown outcome, until it is opened anew. `page` is its `pageScope()`. */
export function closePageForOrders(page: Scope): void {
  closed = page;
  if (page === pageScope()) clearHistory();
  page.end();
}

let closed: Scope | undefined;

/** True while the customer is on a page that has sent a payment or order with an unknown outcome. The receipt may still open. */
export const isOutcomeUnknown = (): boolean => isSignedIn() && !isPageShown("") && pageScope() === closed;

/** Returns true if the page may send no more, after an unknown outcome or a sign-out. Then shows why, goes home or asks for a sign-in. */
export function stopIfPageClosed(): boolean {
  const isClosed = pageScope().isOver();
  if (isClosed) showUnclosedNoticeOrLeave();
  return isClosed;
}

/** Shows the persistent notice that isn't closed yet. If there is none, opens the home screen or, after a sign-out, asks for a sign-in. */
export const showUnclosedNoticeOrLeave = (): unknown => showUnclosedNotice() || (isSignedIn() ? openHome() : openSignInDialog());
