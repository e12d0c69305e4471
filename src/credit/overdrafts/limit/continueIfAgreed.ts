import { showFailure } from "../../../backend/failures.ts";
import type { AnyAnswer } from "../../../backend/functions.ts";
import { confirm } from "../../../screen/layers/dialogs.ts";
import type { TextKey } from "../../../texts/keys.ts";
import { getText } from "../../../texts/texts.ts";

/**
 * Returns a `failed` callback for a request with `DIALOG_MODE.HIDDEN`. If the bank refuses with `code`, it asks the customer to agree, and
 * then runs `done` with the answer. It shows other failures. `cancel` is the key of the text on the cancel button.
 */
export const continueIfAgreed =
  <A extends object>(code: string, cancel: TextKey, done: (answer: A) => void) =>
  (answer?: A & AnyAnswer, problem?: unknown): void => {
    if (answer?.resultCode !== code) showFailure(answer, problem);
    else
      confirm(answer.resultDesc, { label: getText("common.continue"), handler: () => done(answer), labelClose: getText(cancel) });
  };
