import { begin, type Scope, thisSession } from "../../core/scope.ts";
import { leaveOTP } from "../../native/otpScreen.ts";

// Where the customer is. Answers come late: whatever an answer would open, fill or say belongs to the place at which it was asked
// for, and whatever lies over a page or is waited for there goes when the customer does

/** Ends each time the customer goes somewhere else: to another page, to another service, back, or home to native. */
let place = begin(thisSession());

/** The customer goes somewhere else. What they waited for is no longer wanted. */
export function moveOn(): void {
  const left = place;
  place = begin(thisSession());
  // Whoever goes anywhere has left the code's screen
  leaveOTP();
  left.end();
}

/** Where the customer is now: over as soon as they go anywhere else. */
export const thisPlace = (): Scope => place;

/** Gives a question to ask later: whether the customer is still where they are now. */
export function whileHere(): () => boolean {
  const here = place;
  return () => !here.isOver();
}

/** The page before the customer, or the one that is being opened; no id while native's own screen is. */
let page = { id: "", scope: begin(thisSession()) };
/** What stands before them until it comes up. */
let standing = { id: "", scope: begin() };

/** The customer is on their way to a page. */
export function setOutFor(id: string): void {
  const left = page.scope;
  page = { id, scope: begin(thisSession()) };
  left.end();
}

/** They have a page before them; native's own screen when none is named. */
export function arriveAt(id = ""): void {
  setOutFor(id);
  const left = standing.scope;
  standing = { id, scope: begin() };
  left.end();
}

/** Unlike `isOnScreen`, not before it has come up; native's own screen has no id. */
export const isStanding = (id: string): boolean => standing.id === id;

/** Over once something else stands there. */
export const thisStay = (): Scope => standing.scope;

/** Over once nothing on the page may be carried out any more, though it may still be on screen. */
export const thisPage = (): Scope => page.scope;

export const isOnScreen = (id: string): boolean => page.id === id;

/** Whether the customer has left the pages for a screen of native's own. */
export const isAtNative = (): boolean => isOnScreen("");

/** Gives a question to ask later: whether the customer has this page before them, still or again. */
export function whileOnPage(): () => boolean {
  const { id } = page;
  return () => isOnScreen(id);
}
