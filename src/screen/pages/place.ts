import { begin, type Scope, thisSession } from "../../core/scope.ts";
import { hideLoading, showLoading } from "../../native/loading.ts";
import { isOTPOpen, leaveOTP } from "../../native/otpScreen.ts";

// Where the customer is, what they wait for there, and whether they may leave: the one owner of what is under way. Answers come
// late: whatever an answer would open, fill or say belongs to the place at which it was asked for.

/** Ends each time the customer goes somewhere else: to another page, to another service, back, or home to native. */
let place = begin(thisSession());

/** The customer goes somewhere else. What they waited for is no longer wanted. */
export function moveOn(): void {
  place.end();
  place = begin(thisSession());
  waits.clear();
  covers.clear();
  tellNative();
  // Whoever goes anywhere has left the code's screen
  leaveOTP();
  letThrough();
  const left = [...leaving];
  leaving.clear();
  for (const forget of left) forget();
}

const leaving = new Set<() => void>();

/** Runs once, as soon as the customer goes anywhere else: for what must not stay behind, such as a password. */
export const whenLeft = (forget: () => void): unknown => leaving.add(forget);

/** Where the customer is now: over as soon as they go anywhere else. */
export const thisPlace = (): Scope => place;

/** Gives a question to ask later: whether the customer is still where they are now. */
export function whileHere(): () => boolean {
  const here = place;
  return () => !here.isOver();
}

/** The page before the customer, or the one that is being opened; no id while native's own screen is. */
let page = { id: "", scope: begin(thisSession()) };

/** The customer has a page before them, or is on their way to it; native's own screen when none is named. */
export function arriveAt(id = ""): void {
  page = { id, scope: begin(thisSession()) };
}

/** Over once nothing on the page may be carried out any more, though it may still be on screen. */
export const thisPage = (): Scope => page.scope;

export const isOnScreen = (id: string): boolean => page.id === id;

/** Gives a question to ask later: whether the customer has this page before them, still or again. */
export function whileOnPage(): () => boolean {
  const { id } = page;
  return () => isOnScreen(id);
}

// What the customer waits for

const waits = new Set<object>();

/** Shows the loading indicator until all that the customer waits for has ended. Gives the function that ends this wait. */
export function wait(): () => void {
  const one = {};
  waits.add(one);
  covers.clear();
  tellNative();
  return () => {
    waits.delete(one);
    tellNative();
  };
}

/** Wherever native calls the customer to, they go on waiting for their money. */
export const isWaiting = (): boolean => waits.size + holds.size > 0;

/** Dialogs of native's lie over the page, and the indicator would lie on them. */
const covers = new Set<object>();

/** Takes the indicator away at once, until the given function is called or something else is waited for. */
export function coverWaits(): () => void {
  const one = {};
  covers.add(one);
  isShown = false;
  hideLoading();
  return () => {
    covers.delete(one);
    tellNative();
  };
}

let isToTell = false;
/** What native has been told last. */
let isShown: boolean | undefined;

/** The indicator comes at once, and goes when the step that is being taken has ended: what follows may wait for something else. */
function tellNative(): void {
  const shows = () => isWaiting() && covers.size === 0;
  if (shows()) {
    if (!isShown) showLoading();
    isShown = true;
  } else if (!isToTell) {
    isToTell = true;
    queueMicrotask(() => {
      isToTell = false;
      if (isShown === false || shows()) return;
      isShown = false;
      hideLoading();
    });
  }
}

/** A page stands, and native may have shown the indicator by itself until then. */
export function showWaits(): void {
  isShown = undefined;
  tellNative();
}

// Whether they may leave

const holds = new Set<object>();

/** While money may be moving the customer waits, and nobody leaves by the back key. Gives the function that lets them go. */
export function holdHere(): () => void {
  const one = {};
  holds.add(one);
  const end = wait();
  return () => {
    holds.delete(one);
    end();
    letThrough();
  };
}

export const isHeld = (): boolean => holds.size > 0;

let interruptions: (() => void)[] = [];

/** Runs what would come between the customer and their payment: at once, or when no code is asked for and no money moves any more. */
export function whenFree(interrupt: () => void): void {
  interruptions.push(interrupt);
  letThrough();
}

function letThrough(): void {
  if (holds.size > 0 || isOTPOpen()) return;
  // First comes the payment's own result
  for (const interrupt of interruptions) setTimeout(interrupt);
  interruptions = [];
}

/** Whoever comes next has nothing to wait for. */
export function letEverybodyGo(): void {
  holds.clear();
  moveOn();
}
