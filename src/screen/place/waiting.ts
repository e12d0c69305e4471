import { beginScope, type Scope, sessionScope } from "../../core/scope.ts";
import { hideLoading, showLoading } from "../../native/loading.ts";
import { isOTPOpen } from "../../native/otpScreen.ts";
import { navigationScope } from "./navigation.ts";

// What the customer waits for, and whether they may leave meanwhile: the one owner of the loading indicator. A wait is a scope, so
// that it is over with whatever it waits for and with the place where it began, and the indicator with the last one

const waits = new Set<Scope>();

/**
 * Shows the loading indicator until the given function is called; or until what is waited for is over, or the customer has gone
 * elsewhere.
 */
export const startWaiting = (...waitedFor: Scope[]): (() => void) => addWait(waits, beginScope(navigationScope(), ...waitedFor));

const leaveBlocks = new Set<Scope>();

/** While money may be moving the customer waits, and nobody leaves by the back key. Gives the function that lets them go. */
export const blockLeaving = (): (() => void) => addWait(leaveBlocks, beginScope(sessionScope()));

function addWait(those: Set<Scope>, one: Scope): () => void {
  those.add(one);
  updateLoadingIndicator();
  one.whenOver(() => {
    those.delete(one);
    updateLoadingIndicator();
    runInterruptions();
  });
  return one.end;
}

/** Wherever native calls the customer to, they go on waiting for their money. */
export const isWaiting = (): boolean => waits.size + leaveBlocks.size > 0;

export const isLeavingBlocked = (): boolean => leaveBlocks.size > 0;

/** Native's dialogs that lie over the page: the indicator would lie on them. */
const dialogs = new Set<Scope>();

/** A dialog of native's comes over the page. It is over once it has been answered, or the customer has reached the page below it. */
export function beginDialog(): Scope {
  const dialog = beginScope();
  dialogs.add(dialog);
  dialog.whenOver(() => {
    dialogs.delete(dialog);
    updateLoadingIndicator();
  });
  isShown = false;
  hideLoading();
  return dialog;
}

/** The last of them to have come. */
export const topDialog = (): Scope | undefined => [...dialogs].at(-1);

/** Native may lose an answer: whoever taps on the page has no dialog before them any more. */
export function assumeDialogsClosed(): void {
  for (const dialog of dialogs) dialog.end();
}

let isUpdateDue = false;
/** What native has been told last. */
let isShown: boolean | undefined;

/** The indicator comes at once, and goes when the step that is being taken has ended: what follows may wait for something else. */
function updateLoadingIndicator(): void {
  const shows = () => isWaiting() && dialogs.size === 0;
  if (shows()) {
    if (!isShown) showLoading();
    isShown = true;
  } else if (!isUpdateDue) {
    isUpdateDue = true;
    queueMicrotask(() => {
      isUpdateDue = false;
      if (isShown === false || shows()) return;
      isShown = false;
      hideLoading();
    });
  }
}

/** A page stands, and native may have shown the indicator by itself until then. */
export function syncLoadingIndicator(): void {
  isShown = undefined;
  updateLoadingIndicator();
}

let interruptions: (() => void)[] = [];

/** Runs what would come between the customer and their payment: at once, or when no code is asked for and no money moves any more. */
export function whenInterruptible(interrupt: () => void): void {
  interruptions.push(interrupt);
  runInterruptions();
}

function runInterruptions(): void {
  if (interruptions.length === 0) return;
  const here = navigationScope();
  // While a session ends the customer is nowhere
  if (here.isOver()) return void setTimeout(runInterruptions);
  if (isLeavingBlocked() || isOTPOpen()) return void here.whenOver(runInterruptions);
  // First comes the payment's own result
  for (const interrupt of interruptions) setTimeout(interrupt);
  interruptions = [];
}
