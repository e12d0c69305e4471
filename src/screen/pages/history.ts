/** Marks that a native screen was in front when the page above it was opened. Going back from that page leads to native. */
const NATIVE = "native:back";

/** Pages that going back skips. */
const PASSING = ["OTPPage", "OTP2Page", "blankPage"];

/** The pages that going back leads through. The last one is on screen. Only this file changes the list. */
let pages: string[] = [];

/** Returns the pages that going back leads through. The last one is on screen. */
export const pagesHistory = (): readonly string[] => pages;

/** Clears the history: going back from the next page leads to native. */
export function forgetPages(): void {
  pages = [];
}

/** Removes a page from the history, because it is no longer in the document. */
export function forgetPage(id: string): void {
  pages = pages.filter((page) => page !== id);
}

/** Starts the history anew with native's home screen. */
export function beginAtHome(): void {
  pages = ["homePage"];
}

/** Adds the page on screen to the history, or moves it to the end if it is there already. The home page starts the history anew. */
export function recordPage(id: string): void {
  if (id === "homePage") beginAtHome();
  else if (PASSING.includes(id)) return;
  else if (pages.at(-1) !== id) pages = [...pages.filter((page) => page !== id), id];
}

/** Adds the page on screen to the history once more, because it shows something else now: going back leads to what it showed before. */
export function recordAgain(id: string): void {
  pages.push(id);
}

/** Notes that the page on screen was opened from a native screen: going back leads there. */
export function recordNativeBelow(): void {
  const page = pages.pop();
  if (page && pages.at(-1) !== NATIVE) pages.push(NATIVE);
  if (page) pages.push(page);
}

/**
 * Removes the page on screen from the history. Returns it as `left`, and as `before` the page to go back to. Without `before`, that is
 * native.
 */
export function leavePage(): { left?: string; before?: string } {
  const left = pages.pop();
  const before = pages.at(-1);
  return { left, before: before === NATIVE ? undefined : before };
}
