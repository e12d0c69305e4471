import { showFailure } from "../../../backend/failures.ts";
import type { Reply } from "../../../backend/functions.ts";
import { confirm } from "../../../screen/layers/dialogs.ts";
import type { TextKey } from "../../../texts/keys.ts";
import { getText } from "../../../texts/texts.ts";

/** Some answers are refusals only until the customer agrees: what they hold is then as good as a success. */
export const goOnIfAgreed =
  <A extends object>(code: string, cancel: TextKey, goOn: (answer: A) => void) =>
  (answer?: A & Reply, problem?: unknown): void => {
    if (answer?.resultCode !== code) showFailure(answer, problem);
    else
      confirm(answer.resultDesc, { label: getText("common.continue"), handler: () => goOn(answer), labelClose: getText(cancel) });
  };
