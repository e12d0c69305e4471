import { beginScope, type Scope, sessionScope } from "../../core/scope.ts";
import { hideLoading, showLoading } from "../../native/loading.ts";
import { isOTPOpen } from "../../native/otpScreen.ts";
import { navigationScope } from "./navigation.ts";

// What the customer waits for, and whether they may leave meanwhile. Only this file shows and hides the loading indicator.

const waits = new Set<Scope>();

/** Shows the loading indicator until the returned function is called, one of `scopes` ends, or the customer goes elsewhere or gives up. */
export const startWaiting = (...scopes: Scope[]): (() => void) => addWait(waits, beginScope(navigationScope(), ...scopes));

const leaveBlocks = new Set<Scope>();

/** Shows the loading indicator and blocks the way back, as money may be moving, until the returned function runs or the session ends. */
export const blockLeaving = (): (() => void) => addWait(leaveBlocks, beginScope(sessionScope()));

function addWait(waits: Set<Scope>, wait: Scope): () => void {
  waits.add(wait);
  updateLoadingIndicator();
  wait.whenOver(() => {
    waits.delete(wait);
    updateLoadingIndicator();
    runInterruptions();
  });
  return wait.end;
}

/** True while the customer waits for an answer, or money may be moving. */
export const isWaiting = (): boolean => waits.size + leaveBlocks.size > 0;

/** True while money may be moving, so that the customer can't leave the page. */
export const isLeavingBlocked = (): boolean => leaveBlocks.size > 0;

/** Native's dialogs over the page. The loading indicator would cover them. */
const dialogs = new Set<Scope>();

/** Hides the loading indicator while a native dialog is open. The caller has to end the returned scope when the dialog has closed. */
export function registerDialog(): Scope {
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

/** Returns the scope of the native dialog that opened last, if one is open. */
export const topDialog = (): Scope | undefined => [...dialogs].at(-1);

/** Ends the scopes of all native dialogs. A tap on the page proves that they have closed, though native may not have reported it. */
export function assumeDialogsClosed(): void {
  for (const dialog of dialogs) dialog.end();
}

let isUpdateDue = false;
/** Whether native was last asked to show the indicator. Undefined when native may have changed it by itself. */
let isShown: boolean | undefined;

/** Shows the indicator at once, but hides it only after the current step, which may start another wait. */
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

/** Tells native anew to show or hide the loading indicator, because native may have changed it when it switched screens. */
export function syncLoadingIndicator(): void {
  isShown = undefined;
  updateLoadingIndicator();
}

let interruptions: (() => void)[] = [];

/** Runs `interrupt` as soon as no OTP is asked for and no money may be moving, but never before the calling function has returned. */
export function whenInterruptible(interrupt: () => void): void {
  interruptions.push(interrupt);
  runInterruptions();
}

function runInterruptions(): void {
  if (interruptions.length === 0) return;
  const navigation = navigationScope();
  // A session is just ending, and the next scope hasn't started
  if (navigation.isOver()) return void setTimeout(runInterruptions);
  if (isLeavingBlocked() || isOTPOpen()) return void navigation.whenOver(runInterruptions);
  // The payment's own result comes first
  for (const interrupt of interruptions) setTimeout(interrupt);
  interruptions = [];
}
