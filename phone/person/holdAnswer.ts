import type { Bank } from "../bank/bank.ts";

/** Holds back the bank's answer to the next request to `fn` until the returned function is called. The bank carries it out at once. */
export function holdAnswer(bank: Bank, fn: string): () => void {
  const { ask } = bank;
  let release = () => {};
  const gate = new Promise<void>((resolve) => {
    release = resolve;
  });
  let isNext = true;
  bank.ask = async (name, ...more) => {
    const isHeld = isNext && name === fn;
    if (isHeld) isNext = false;
    const answer = await ask(name, ...more);
    if (isHeld) await gate;
    return answer;
  };
  return release;
}
