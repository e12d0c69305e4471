import { state } from "../../core/state.ts";
import { hideLoading, isOTPOpen, showLoading } from "../../native/plugins.ts";

// Where the customer is, and what they wait for there. Answers come late: whatever an answer would open, fill or say belongs to
// the place at which it was asked for.

/** Counts each time the customer goes somewhere else: to another page, to another service, back, or home to native. */
let moves = 0;
/** The id of the page before them, or of the one that is being opened; nothing while native's own screen is. */
let page = "";

/** The customer goes somewhere else. What they waited for is no longer wanted. */
export function moveOn(): void {
  moves += 1;
  waits.clear();
  // Whoever goes anywhere has left the code's screen
  letThrough(true);
  const left = [...leaving];
  leaving.clear();
  for (const forget of left) forget();
}

const leaving = new Set<() => void>();

/** Runs once, as soon as the customer goes anywhere else: for what must not stay behind, such as a password. */
export const whenLeft = (forget: () => void): unknown => leaving.add(forget);

/** Gives a question to ask later: whether the customer is still where they are now. */
export function whileHere(): () => boolean {
  const move = moves;
  return () => move === moves;
}

/** The customer has a page before them, or is on their way to it; native's own screen when none is named. */
export function arriveAt(id = ""): void {
  page = id;
  openedIn = state.session;
}

/** The session in which the page before them was opened. */
let openedIn = state.session;

/** The page still shows what the last customer had before them, who has signed out: nothing on it may be carried out. */
export const isLeftOver = (): boolean => openedIn !== state.session;

export const isOnScreen = (id: string): boolean => page === id;

const waits = new Set<object>();

/** Shows the loading indicator until all that the customer waits for has ended. Gives the function that ends this wait. */
export function wait(): () => void {
  const one = {};
  waits.add(one);
  showLoading();
  return () => {
    // Whoever has moved on has had the indicator taken away, and may wait for something else by now
    if (waits.delete(one) && waits.size === 0) hideLoading();
  };
}

const holds = new Set<object>();

/** While money may move, nobody leaves by the back key. Gives the function that lets them go. */
export function holdHere(): () => void {
  const one = {};
  holds.add(one);
  return () => {
    holds.delete(one);
    letThrough();
  };
}

let interruptions: (() => void)[] = [];

/** Runs what would come between the customer and their payment: at once, or when no code is asked for and no money moves any more. */
export function whenFree(interrupt: () => void): void {
  interruptions.push(interrupt);
  letThrough();
}

function letThrough(hasLeftCode = false): void {
  if (holds.size > 0 || (isOTPOpen() && !hasLeftCode)) return;
  // First comes the payment's own result
  for (const interrupt of interruptions) setTimeout(interrupt);
  interruptions = [];
}

/** Whoever comes next has nothing to wait for. */
export function letEverybodyGo(): void {
  holds.clear();
  moveOn();
}

/** The customer won't wait any longer. False when they have to. */
export function giveUp(): boolean {
  if (holds.size > 0) return false;
  moveOn();
  hideLoading();
  return true;
}
