import { attempt } from "../core/attempt.ts";
import { confirmCodes, errorEKYC, errorUsers, goHomeCodes } from "../core/constants.ts";
import { exec } from "../core/names.ts";
import { beginScope, type Scope } from "../core/scope.ts";
import { isEmptyObj, isString } from "../core/values.ts";
import { isIOS, isNativeShow } from "../native/device.ts";
import { openQuestion, popUp, shouldShowDialog } from "../screen/layers/dialogs.ts";
import { confirmPopUp, isFormattedDialogOpen } from "../screen/layers/formattedDialog.ts";
import { backPage } from "../screen/pages/back.ts";
import { homeFromHere } from "../screen/pages/home.ts";
import { navigationScope } from "../screen/place/navigation.ts";
import { isWaiting } from "../screen/place/waiting.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { getText } from "../texts/texts.ts";
import type { Reply } from "./functions.ts";

/** Whether a failure shows its dialog: a value of `DIALOG_MODE`, or the ids of the pages on which it does. */
export type DialogMode = 0 | 1 | string | string[];

/** Equal to zero, as the back end writes success in several ways. */
export const isSuccess = (code: unknown): boolean => code !== undefined && code !== null && Number(code) === 0;

/** Tells the customer that the back end refused, and then the caller. */
export function showRefusal<R extends Partial<Reply>>(
  response: R,
  callback?: (response: R) => void,
  dialogMode?: DialogMode,
): void {
  if (errorUsers.includes(response.resultCode)) {
    signOutIfSessionEnded(response);
    return;
  }
  showText(failureText(response), dialogMode, () => callback?.(response));
}

/** The same for a request that got no answer. `err` is native's own text, if it has one. */
export function showNoAnswer(err?: unknown, dialogMode?: DialogMode, callback?: unknown): void {
  showText(failureText(undefined, err), dialogMode, () => exec(callback));
}

interface Asker<A> {
  done(answer: A): void;
  failed?(): void;
  dialog?: DialogMode;
}

/** Gives an answer to whoever has asked. One that they can't use is none: the customer is told, and then they are. */
export const runDone = <A>(answer: A, { done, failed, dialog }: Asker<A>): void =>
  attempt(
    () => done(answer),
    () => showNoAnswer(undefined, dialog, () => failed?.()),
  );

/** For a question that leaves the telling to its caller: tells of a refusal, or of no answer. */
export function showFailure(answer?: Partial<Reply>, problem?: unknown, dialogMode?: DialogMode): void {
  if (answer) showRefusal(answer, undefined, dialogMode);
  else showNoAnswer(problem, dialogMode);
}

/** What the customer reads of a refusal; or of no answer, with `problem` as native's own text on it, if it has one. */
export function failureText(answer?: Partial<Reply>, problem?: unknown): string {
  if (answer) return isEmptyObj(answer.resultDesc) ? getText("mes.service_error") : String(answer.resultDesc);
  return isString(problem) && problem !== "" && problem !== "Error" ? problem : getText("mes.system_error");
}

function showText(text: string, dialogMode: DialogMode | undefined, goOn: () => void): void {
  if (!shouldShowDialog(dialogMode)) return goOn();
  const byNative = () => popUp(text, { handler: goOn });
  if (!isIOS() || !text.includes("<")) return byNative();
  isNativeShow((isInFront) => {
    // There nobody could see a dialog of the page, or close it
    if (isInFront || isWaiting() || isFormattedDialogOpen()) return byNative();
    // It goes with its page, and what follows it does so all the same
    const shown = beginScope(navigationScope());
    shown.whenOver(goOn);
    confirmPopUp(text, {}, shown.end);
  });
}

/** Whoever is refused with it can do nothing more in this service. */
export const leadsHome = (code: unknown): boolean => goHomeCodes.includes(code) || code === "ZLV-9999";

/**
 * What brings up the dialog in which the bank asks something before the customer may go on, or ends the service for them. Nothing for
 * any other refusal. `agreed` runs when the answer may be used.
 */
export function makeBankDialog(
  { resultCode: code, resultDesc: text }: Reply,
  scope: Scope,
  agreed: () => void,
): (() => void) | undefined {
  // A receipt that comes below the dialog is there to be read
  if (confirmCodes.includes(code)) return () => openAgreeDialog(text, scope, homeFromHere(), agreed);
  if (errorEKYC.includes(code)) return () => openAgreeDialog(text, scope, homeFromHere());
  if (code === "CATEGORY-ACCESS-DENIED") {
    return () =>
      popUp(text, { label: getText("common.back"), handler: unlessOver(beginScope(scope, navigationScope()), backPage) });
  }
  if (leadsHome(code))
    return () => popUp(text, { label: getText("common.close_return"), handler: unlessOver(scope, homeFromHere()) });
}

/** The bank asks, of an answer that matters as long as the scope lasts. */
export function openAgreeDialog(text: string | undefined, scope: Scope, leave: () => void, agreed?: () => void): void {
  openQuestion(text, {
    label: getText("common.agree"),
    handler: unlessOver(scope, agreed),
    labelClose: getText("common.cancel"),
    handlerClose: unlessOver(scope, leave),
  });
}

/** Native may be slow to tell what the customer has tapped: they may be paying elsewhere by then. */
const unlessOver = (scope: Scope, f?: () => void) => () => {
  if (!scope.isOver()) f?.();
};
