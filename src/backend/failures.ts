import { errorUsers } from "../core/constants.ts";
import { dropMarkup } from "../core/markup.ts";
import { exec } from "../core/names.ts";
import { isEmptyObj, isString } from "../core/values.ts";
import { isIOS } from "../native/device.ts";
import { popUp, shouldShowDialog } from "../screen/layers/dialogs.ts";
import { checkLogout } from "../session/session.ts";
import { getText } from "../texts/texts.ts";
import type { Reply } from "./functions.ts";

/** Whether a failure shows its dialog: a value of `DIALOG_MODE`, or the ids of the pages on which it does. */
export type DialogMode = 0 | 1 | string | string[];

/** Equal to zero, as the back end writes success in several ways. */
export const isSuccess = (code: unknown): boolean => code !== undefined && code !== null && Number(code) === 0;

/** Tells the customer that the back end refused, and then the caller. */
export function serviceReturnFailure<R extends Partial<Reply>>(
  response: R,
  callback?: (response: R) => void,
  dialogMode?: DialogMode,
): void {
  if (errorUsers.includes(response.resultCode)) {
    checkLogout(response);
    return;
  }
  const { resultDesc } = response;
  tell(isEmptyObj(resultDesc) ? getText("mes.service_error") : String(resultDesc), dialogMode, () => callback?.(response));
}

/** The same for a request that got no answer. `err` is native's own text, if it has one. */
export function serviceResultError(err?: unknown, dialogMode?: DialogMode, callback?: unknown): void {
  const text = isString(err) && err !== "" && err !== "Error" ? err : getText("mes.system_error");
  tell(text, dialogMode, () => exec(callback));
}

function tell(text: string, dialogMode: DialogMode | undefined, goOn: () => void): void {
  if (!shouldShowDialog(dialogMode)) goOn();
  // Native dialogs on iOS show no formatting, and native may be in front of the page
  else popUp(isIOS() ? dropMarkup(text) : text, { handler: goOn, notShown: goOn });
}
