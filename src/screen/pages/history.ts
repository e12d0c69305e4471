import { state } from "../../core/state.ts";

/** Stands below a page that was opened while a native screen was in front: from there, back leads to native. */
export const NATIVE = "native:back";

/** The customer doesn't come back to these. */
const PASSING = ["OTPPage", "OTP2Page", "blankPage"];

/** Puts the page on screen on top of the history. An earlier visit to it no longer counts. */
export function recordPage(id: string): void {
  const history = state.pagesHistory;
  if (id === "homePage") state.pagesHistory = [id];
  else if (PASSING.includes(id)) return;
  else if (history.at(-1) !== id) state.pagesHistory = [...history.filter((page) => page !== id), id];
  // One category of the service catalogue over another, on the same page
  else if (id === "UIPay_Grid" && !state.STORAGE.backFunc) history.push(id);
}

/** Notes that the page on top was opened from a native screen. */
export function recordNative(): void {
  const page = state.pagesHistory.pop();
  if (page) state.pagesHistory.push(NATIVE, page);
}
