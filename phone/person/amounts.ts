import type { Person } from "../person.ts";
import { read } from "./eyes.ts";

/** Reads the amount that a screen shows last after some words. */
export async function amountAfter({ see }: Person, words: string): Promise<number> {
  const amount = new RegExp(`${words}.* ([\\d,]{5,})`);
  return Number(amount.exec(read(await see(amount)))?.[1]?.replaceAll(",", ""));
}
