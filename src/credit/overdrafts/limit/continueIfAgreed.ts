import { showFailure } from "../../../backend/failures.ts";
import type { Reply } from "../../../backend/functions.ts";
import { confirm } from "../../../screen/layers/dialogs.ts";
import type { TextKey } from "../../../texts/keys.ts";
import { getText } from "../../../texts/texts.ts";

/**
 * Returns a `failed` callback that treats the refusal with this code as a question: if the customer agrees, `onAgreed` runs with the answer
 * as after a success. Any other failure is shown. `cancel` is the text of the second button.
 */
export const continueIfAgreed =
  <A extends object>(code: string, cancel: TextKey, onAgreed: (answer: A) => void) =>
  (answer?: A & Reply, problem?: unknown): void => {
    if (answer?.resultCode !== code) showFailure(answer, problem);
    else
      confirm(answer.resultDesc, {
        label: getText("common.continue"),
        handler: () => onAgreed(answer),
        labelClose: getText(cancel),
      });
  };
