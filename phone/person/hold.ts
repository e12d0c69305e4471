import type { Bank } from "../bank/bank.ts";

/** Keeps the next answer of a function back until it is let go. The bank has done by then what it was asked. */
export function hold(bank: Bank, fn: string): () => void {
  const { ask } = bank;
  let letGo = () => {};
  const gate = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  let isNext = true;
  bank.ask = async (name, ...more) => {
    const isHeld = isNext && name === fn;
    if (isHeld) isNext = false;
    const answer = await ask(name, ...more);
    if (isHeld) await gate;
    return answer;
  };
  return letGo;
}
