/** Stands below a page that was opened while a native screen was in front: from there, back leads to native. */
const NATIVE = "native:back";

/** The customer doesn't come back to these. */
const PASSING = ["OTPPage", "OTP2Page", "blankPage"];

/** The pages that back leads through, the one on screen last. Only this file changes the list. */
let pages: string[] = [];

export const pagesHistory = (): readonly string[] => pages;

/** Back leads from here to native: nothing before this page is to be come back to. */
export function forgetPages(): void {
  pages = [];
}

/** The page is gone from the document: back leads past it. */
export function forgetPage(id: string): void {
  pages = pages.filter((page) => page !== id);
}

/** Native's home screen is where everything begins. */
export function beginAtHome(): void {
  pages = ["homePage"];
}

/** Puts the page on screen on top of the history. An earlier visit to it no longer counts. */
export function recordPage(id: string): void {
  if (id === "homePage") beginAtHome();
  else if (PASSING.includes(id)) return;
  else if (pages.at(-1) !== id) pages = [...pages.filter((page) => page !== id), id];
}

/** The page on screen shows something else: back leads to what it showed before. */
export function recordAgain(id: string): void {
  pages.push(id);
}

/** Notes that the page on top was opened from a native screen. One mark is enough, however often that happens. */
export function recordNative(): void {
  const page = pages.pop();
  if (page && pages.at(-1) !== NATIVE) pages.push(NATIVE);
  if (page) pages.push(page);
}

/** Takes the page on screen off the history. Gives it, and the one to go back to: nothing stands for native. */
export function leavePage(): { left?: string; before?: string } {
  const left = pages.pop();
  const before = pages.at(-1);
  return { left, before: before === NATIVE ? undefined : before };
}
