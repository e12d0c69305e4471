import { openGuard, query, serviceResultError, serviceReturnFailure } from "../backend/client.ts";
import type { Answer, Ask, FunctionName, RequestParts } from "../backend/functions.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { holdHere, wait } from "../screen/pages/place.ts";

export type Outcome<F extends FunctionName> = { isDone: true; answer: Answer<F> } | { isDone: false; answer?: Answer<F> };

/**
 * One step of a change to the book. The steps belong together: a card that is registered needs its entry. So nobody leaves by the
 * back key meanwhile, and an answer counts wherever the customer has been called to. They have been told of a failure, unless its
 * code is an `expected` one. Where a refusal leads out of the service, nothing follows.
 */
export function change<F extends FunctionName>(fn: F, ask: Ask<F> & RequestParts, expected: string[] = []): Promise<Outcome<F>> {
  const [letGo, end] = [holdHere(), wait()];
  openGuard();
  return new Promise((resolve) => {
    const goOn = (answer?: Answer<F>) => resolve({ isDone: false, answer });
    const failed = (answer?: Answer<F>) => {
      if (expected.length === 0 || expected.includes(String(answer?.resultCode))) goOn(answer);
      else if (answer) serviceReturnFailure(answer, goOn);
      else serviceResultError(undefined, undefined, goOn);
    };
    query(fn, ask, {
      done: (answer) => resolve({ isDone: true, answer }),
      failed,
      dialog: expected.length > 0 ? DIALOG_MODE.HIDDEN : DIALOG_MODE.ALWAYS,
      // By then the next step has begun, and the indicator stays on without a flicker
      ended: () =>
        setTimeout(() => {
          letGo();
          end();
        }),
    });
  });
}
