import { attempt } from "../core/attempt.ts";
import { confirmCodes, errorEKYC, goHomeCodes, sessionEndCodes } from "../core/constants.ts";
import { runCallback } from "../core/names.ts";
import { beginScope, type Scope } from "../core/scope.ts";
import { isEmptyObj, isString } from "../core/values.ts";
import { askIfNativeInFront, isIOS } from "../native/device.ts";
import { openQuestion, popUp, shouldShowDialog } from "../screen/layers/dialogs.ts";
import { confirmPopUp, isFormattedDialogOpen } from "../screen/layers/formattedDialog.ts";
import { backPage } from "../screen/pages/back.ts";
import { homeFromHere } from "../screen/pages/home.ts";
import { navigationScope } from "../screen/place/navigation.ts";
import { isWaiting } from "../screen/place/waiting.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { getText } from "../texts/texts.ts";
import type { Reply } from "./functions.ts";

/** Where a failure shows its dialog: always or never (`DIALOG_MODE`), or only on the pages with these ids. */
export type DialogMode = 0 | 1 | string | string[];

/** True when a result code means success, which the bank writes as 0, "00" or "". */
export const isSuccess = (code: unknown): boolean => code !== undefined && code !== null && Number(code) === 0;

/**
 * Shows why the bank refused. The callback runs once the customer has closed that dialog, or at once if `dialogMode` hides it. If the
 * session has ended, signs the customer out instead.
 */
export function showRefusal<R extends Partial<Reply>>(
  response: R,
  callback?: (response: R) => void,
  dialogMode?: DialogMode,
): void {
  if (sessionEndCodes.includes(response.resultCode)) {
    signOutIfSessionEnded(response);
    return;
  }
  showText(failureText(response), dialogMode, () => callback?.(response));
}

/**
 * Shows that a request got no answer. The callback runs once the customer has closed that dialog, or at once if `dialogMode` hides it.
 * `err` is native's own text, if it has one.
 */
export function showNoAnswer(err?: unknown, dialogMode?: DialogMode, callback?: unknown): void {
  showText(failureText(undefined, err), dialogMode, () => runCallback(callback));
}

interface Asker<A> {
  done(answer: A): void;
  failed?(): void;
  dialog?: DialogMode;
}

/** Runs `done` with an answer. If that throws, shows an error and runs `failed`. */
export const runDone = <A>(answer: A, { done, failed, dialog }: Asker<A>): void =>
  attempt(
    () => done(answer),
    () => showNoAnswer(undefined, dialog, () => failed?.()),
  );

/** Shows why a request failed: the bank's refusal, or without an `answer` that there was none. */
export function showFailure(answer?: Partial<Reply>, problem?: unknown, dialogMode?: DialogMode): void {
  if (answer) showRefusal(answer, undefined, dialogMode);
  else showNoAnswer(problem, dialogMode);
}

/** Returns the text that tells the customer why a request failed. Without an `answer`, `problem` is native's own text, if it has one. */
export function failureText(answer?: Partial<Reply>, problem?: unknown): string {
  if (answer) return isEmptyObj(answer.resultDesc) ? getText("mes.service_error") : String(answer.resultDesc);
  return isString(problem) && problem !== "" && problem !== "Error" ? problem : getText("mes.system_error");
}

function showText(text: string, dialogMode: DialogMode | undefined, goOn: () => void): void {
  if (!shouldShowDialog(dialogMode)) return goOn();
  const byNative = () => popUp(text, { handler: goOn });
  // Native's dialogs on iOS can't show markup
  if (!isIOS() || !text.includes("<")) return byNative();
  askIfNativeInFront((isInFront) => {
    // The customer couldn't see or close a dialog in the page
    if (isInFront || isWaiting() || isFormattedDialogOpen()) return byNative();
    // The dialog closes when the customer goes elsewhere, and `goOn` runs all the same
    const shown = beginScope(navigationScope());
    shown.whenOver(goOn);
    confirmPopUp(text, {}, shown.end);
  });
}

/** True when a refusal with this result code ends the service for the customer, so that the app goes home. */
export const leadsHome = (code: unknown): boolean => goHomeCodes.includes(code) || code === "ZLV-9999";

/**
 * Returns a function that opens the bank's dialog if a refusal asks the customer something first or ends the service, else undefined.
 * `agreed` runs if they agree and the bank lets them go on, never after an identity check. Once `scope` is over, no button does anything.
 */
export function makeBankDialog(
  { resultCode: code, resultDesc: text }: Reply,
  scope: Scope,
  agreed: () => void,
): (() => void) | undefined {
  // `homeFromHere` is called when the dialog opens: if a receipt opens below it afterwards, the customer stays there
  if (confirmCodes.includes(code)) return () => openAgreeDialog(text, scope, homeFromHere(), agreed);
  if (errorEKYC.includes(code)) return () => openAgreeDialog(text, scope, homeFromHere());
  if (code === "CATEGORY-ACCESS-DENIED") {
    return () =>
      popUp(text, { label: getText("common.back"), handler: unlessOver(beginScope(scope, navigationScope()), backPage) });
  }
  if (leadsHome(code))
    return () => popUp(text, { label: getText("common.close_return"), handler: unlessOver(scope, homeFromHere()) });
}

/** Asks the customer to agree to the bank's text. If they don't, `leave` runs. Their answer does nothing once the scope is over. */
export function openAgreeDialog(text: string | undefined, scope: Scope, leave: () => void, agreed?: () => void): void {
  openQuestion(text, {
    label: getText("common.agree"),
    handler: unlessOver(scope, agreed),
    labelClose: getText("common.cancel"),
    handlerClose: unlessOver(scope, leave),
  });
}

/** Native may report the customer's tap late, when they are paying elsewhere. */
const unlessOver = (scope: Scope, f?: () => void) => () => {
  if (!scope.isOver()) f?.();
};
