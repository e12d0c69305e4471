import type { Scope } from "../core/scope.ts";
import { showUnreadNotice } from "../screen/layers/persistentNotice.ts";
import { forgetPages } from "../screen/pages/history.ts";
import { loadHome } from "../screen/pages/home.ts";
import { isPageShown, pageScope } from "../screen/place/currentPage.ts";
import { openSignInDialog } from "../session/prompt.ts";
import { isSignedIn } from "../session/user.ts";

/**
 * Nobody knows what has become of an order that was sent from this page: nothing more is carried out here, and no way back leads
 * to another try.
 */
export function closePageForOrders(page: Scope): void {
  closed = page;
  if (page === pageScope()) forgetPages();
  page.end();
}

let closed: Scope | undefined;

/** Whether its receipt may still come. */
export const isOutcomeUnknown = (): boolean => isSignedIn() && !isPageShown("") && pageScope() === closed;

/** Whether anything may still be carried out on the page. If not, the customer is told why, or led away once they know. */
export function isPageClosed(): boolean {
  const isClosed = pageScope().isOver();
  if (isClosed) showUnreadOrLeave();
  return isClosed;
}

/** Whose session native has ended finds the page still there, and is asked to sign in. */
export const showUnreadOrLeave = (): unknown => showUnreadNotice() || (isSignedIn() ? loadHome() : openSignInDialog());
