import type { Person } from "../person.ts";
import { readText } from "./find.ts";

/**
 * Waits until `words` with an amount after them are on screen. Returns that amount, or the last one if there are several. `words` are part
 * of a regular expression, and amounts below 1,000 don't count.
 */
export async function readAmountAfter({ see }: Person, words: string): Promise<number> {
  const amount = new RegExp(`${words}.* ([\\d,]{5,})`);
  return Number(amount.exec(readText(await see(amount)))?.[1]?.replaceAll(",", ""));
}
