/** Stands in the history below a page that was opened from a native screen. Going back from that page leads to native. */
const NATIVE = "native:back";

/** Pages that aren't added to the history: going back never leads to them. */
const SKIPPED = ["OTPPage", "OTP2Page", "blankPage"];

let pages: string[] = [];

/** Returns the ids of the pages that going back leads through, the latest last. "native:back" stands for a native screen. */
export const pageHistory = (): readonly string[] => pages;

/** Clears the page history: going back from the next page leads to native. */
export function clearHistory(): void {
  pages = [];
}

/** Removes a page from the history, so that going back doesn't lead to it. */
export function removeFromHistory(id: string): void {
  pages = pages.filter((page) => page !== id);
}

/** Replaces the page history by the home page. */
export function restartHistoryAtHome(): void {
  pages = ["homePage"];
}

/** Adds a page to the end of the page history, or moves it there. The home page replaces the whole history. OTP pages aren't added. */
export function addToHistory(id: string): void {
  if (id === "homePage") restartHistoryAtHome();
  else if (SKIPPED.includes(id)) return;
  else if (pages.at(-1) !== id) pages = [...pages.filter((page) => page !== id), id];
}

/** Adds a page to the end of the page history, even if it is in there already. For a page that now shows something else. */
export function addToHistoryAgain(id: string): void {
  pages.push(id);
}

/** Adds native's last screen to the page history, below the page on screen. Going back from the page then leads there. */
export function addNativeToHistory(): void {
  const page = pages.pop();
  if (page && pages.at(-1) !== NATIVE) pages.push(NATIVE);
  if (page) pages.push(page);
}

/** Removes the last page from the history. `pageId` is undefined if there was none, and `previousId` is undefined if native comes next. */
export function popHistory(): { pageId?: string; previousId?: string } {
  const pageId = pages.pop();
  const previousId = pages.at(-1);
  return { pageId, previousId: previousId === NATIVE ? undefined : previousId };
}
