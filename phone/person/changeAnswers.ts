import type { Answer, FunctionName } from "../../src/backend/functions.ts";
import type { Bank } from "../bank/bank.ts";

/** Changes all further answers of a function of the bank, also refusals. The fields that `makeChanges` returns replace the answer's own. */
export function changeAnswers<F extends FunctionName>(bank: Bank, fn: F, makeChanges: (answer: Answer<F>) => object): void {
  const { ask } = bank;
  bank.ask = async (name, ...more) => {
    const answer = await ask(name, ...more);
    return name === fn ? { ...(answer as object), ...makeChanges(answer as Answer<F>) } : answer;
  };
}
