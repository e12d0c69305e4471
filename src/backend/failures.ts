import { attempt } from "../core/attempt.ts";
import { confirmCodes, goHomeCodes, identityCheckCodes, sessionEndCodes } from "../core/constants.ts";
import { runCallback } from "../core/names.ts";
import { beginScope, type Scope } from "../core/scope.ts";
import { isEmpty, isString } from "../core/values.ts";
import { askIfNativeInFront, isIOS } from "../native/device.ts";
import { confirmEvenIfLate, mayShowFailure, popUp } from "../screen/layers/dialogs.ts";
import { isFormattedDialogOpen, openFormattedDialog } from "../screen/layers/formattedDialog.ts";
import { showPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { goBack } from "../screen/pages/back.ts";
import { makeHomeOpener } from "../screen/pages/home.ts";
import { navigationScope } from "../screen/place/navigation.ts";
import { isWaiting } from "../screen/place/waiting.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { getText } from "../texts/texts.ts";
import type { AnyAnswer } from "./functions.ts";

/** Where a failure shows its dialog: always or never (`DIALOG_MODE`), or only on the pages with these ids. */
export type PageFilter = 0 | 1 | string | string[];

/** True when a result code means success, which the bank writes as 0, "00" or "". */
export const isSuccess = (code: unknown): boolean => code !== undefined && code !== null && Number(code) === 0;

/**
 * Tells the customer why the bank has refused a request, and runs `onClosed` once they have closed the message, but not by Android's back
 * key. Where `shownOn` allows no message, `onClosed` runs at once. If the session has ended, signs them out instead, and `onClosed` doesn't
 * run.
 */
export function showRefusal<R extends Partial<AnyAnswer>>(answer: R, onClosed?: (answer: R) => void, shownOn?: PageFilter): void {
  if (sessionEndCodes.includes(answer.resultCode)) {
    signOutIfSessionEnded(answer);
    return;
  }
  showText(failureText(answer), shownOn, () => onClosed?.(answer));
}

/**
 * Tells the customer that a request got no answer. `problem` may be native's text on it. `onClosed`, a function or a published name without
 * a dot, runs once they have closed the message, but not by Android's back key. Where `shownOn` allows no message, it runs at once.
 */
export function showNoAnswer(problem?: unknown, shownOn?: PageFilter, onClosed?: unknown): void {
  showText(failureText(undefined, problem), shownOn, () => runCallback(onClosed));
}

interface DoneOptions<A> {
  done(answer: A): void;
  failed?(): void;
  dialog?: PageFilter;
}

/**
 * Runs `done` with an answer. If `done` throws, shows an error where `dialog` allows it, and runs `failed` once the customer has closed it.
 * Where no error may be shown, `failed` runs at once.
 */
export const runDone = <A>(answer: A, { done, failed, dialog }: DoneOptions<A>): void =>
  attempt(
    () => done(answer),
    () => showNoAnswer(undefined, dialog, () => failed?.()),
  );

/**
 * Tells the customer why a request has failed, from the bank's `answer` or native's `problem`. `shownOn` can limit the message to some
 * pages. If the session has ended, signs the customer out.
 */
export function showFailure(answer?: Partial<AnyAnswer>, problem?: unknown, shownOn?: PageFilter): void {
  if (answer) showRefusal(answer, undefined, shownOn);
  else showNoAnswer(problem, shownOn);
}

/** Returns a text on why a request failed. It comes from the bank's `answer` or native's `problem`, or is a general text. */
export function failureText(answer?: Partial<AnyAnswer>, problem?: unknown): string {
  if (answer) return isEmpty(answer.resultDesc) ? getText("mes.service_error") : String(answer.resultDesc);
  return isString(problem) && problem !== "" && problem !== "Error" ? problem : getText("mes.system_error");
}

function showText(text: string, shownOn: PageFilter | undefined, onClosed: () => void): void {
  if (!mayShowFailure(shownOn)) return onClosed();
  const byNative = () => popUp(text, { handler: onClosed });
  // Native's dialogs on iOS can't show markup
  if (!isIOS() || !text.includes("<")) return byNative();
  askIfNativeInFront((isInFront) => {
    // The customer couldn't see or close a dialog in the page
    if (isInFront || isWaiting() || isFormattedDialogOpen()) return byNative();
    // The dialog closes when the customer goes elsewhere, and `onClosed` runs then too
    const shown = beginScope(navigationScope());
    shown.whenOver(onClosed);
    openFormattedDialog(text, {}, shown.end);
  });
}

/** True when a refusal with this result code ends the service, so that the customer has to go home. */
export const leadsHome = (code: unknown): boolean => goHomeCodes.includes(code) || code === "ZLV-9999";

/**
 * Returns a function that opens a refusal's dialog, if the customer has to agree to something or leave the service. For other refusals,
 * returns undefined. If they agree, `agreed` runs and has to treat the answer as a success. For an identity check, `agreed` doesn't run:
 * agreeing only closes the dialog. If they decline, the home screen opens. Once `scope` has ended, the buttons only close the dialog.
 */
export function makeRefusalDialogOpener(
  { resultCode: code, resultDesc: text }: AnyAnswer,
  scope: Scope,
  agreed: () => void,
): (() => void) | undefined {
  // `makeHomeOpener` is called when the dialog opens: if a receipt opens below it afterwards, the customer stays there
  if (confirmCodes.includes(code)) return () => openAgreeDialog(text, scope, makeHomeOpener(), agreed);
  if (identityCheckCodes.includes(code)) return () => openAgreeDialog(text, scope, makeHomeOpener());
  if (code === "CATEGORY-ACCESS-DENIED") {
    return () =>
      popUp(text, { label: getText("common.back"), handler: unlessOver(beginScope(scope, navigationScope()), goBack) });
  }
  if (leadsHome(code))
    return () => popUp(text, { label: getText("common.close_return"), handler: unlessOver(scope, makeHomeOpener()) });
}

/** Asks the customer to agree to the bank's text. No callback runs after Android's back key, or once `scope` has ended. */
export function openAgreeDialog(text: string | undefined, scope: Scope, declined: () => void, agreed?: () => void): void {
  confirmEvenIfLate(text, {
    label: getText("common.agree"),
    handler: unlessOver(scope, agreed),
    labelClose: getText("common.cancel"),
    handlerClose: unlessOver(scope, declined),
  });
}

/**
 * Asks the customer to agree to a change, which the bank may have made already. Unlike that of `openAgreeDialog`, the question comes back
 * until they answer it, or `declined` runs.
 */
export function askToAgree(text: string | undefined, agreed: () => void, declined: () => void): void {
  showPersistentNotice(text ?? "", {
    isQuestion: true,
    label: getText("common.agree"),
    handler: agreed,
    labelClose: getText("common.cancel"),
    handlerClose: declined,
  });
}

/** Native may report the customer's tap late, when they are paying elsewhere. */
const unlessOver = (scope: Scope, f?: () => void) => () => {
  if (!scope.isOver()) f?.();
};
