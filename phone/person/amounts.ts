import type { Person } from "../person.ts";
import { readText } from "./eyes.ts";

/** Waits for a text with an amount after `words`, and returns that amount. If several follow, it is the last. */
export async function amountAfter({ see }: Person, words: string): Promise<number> {
  const amount = new RegExp(`${words}.* ([\\d,]{5,})`);
  return Number(amount.exec(readText(await see(amount)))?.[1]?.replaceAll(",", ""));
}
