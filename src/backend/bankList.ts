import { type OneOrMany, toArray } from "../core/values.ts";
import type { ListItem } from "../native/actions.ts";
import { openListView } from "../native/pickers.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import type { Answer, BankRequest, FunctionName } from "./functions.ts";
import type { Visit } from "./visit.ts";

export interface ListFromBankOptions<F extends FunctionName, T extends object> {
  fn: F;
  request: BankRequest<F>;
  readItems(answer: Answer<F>): OneOrMany<T> | undefined;
  makeRow(item: T): ListItem;
  title: string;
  placeholder?: string;
  emptyText: string;
  /** A record that stores the list for the next tap. Without it the bank is asked each time. */
  cache?: { items?: T[] };
}

/**
 * Asks the bank for a list and opens it on a screen of native's. `onPick` gets the item that the customer picks. If you pass a record as
 * `cache`, the list is stored in it, and the bank isn't asked again as long as you pass the same record.
 */
export function openListFromBank<F extends FunctionName, T extends object>(
  visit: Visit,
  { fn, request, readItems, cache, emptyText, makeRow, title, placeholder }: ListFromBankOptions<F, T>,
  onPick: (item: T) => void,
): void {
  const open = (items: T[]) => {
    const data = items.map((item) => ({ ...item, ...makeRow(item) }));
    openListView({ title, placeholder, isSearchable: true, data }, visit.unlessLeft(onPick));
  };
  if (cache?.items) return open(cache.items);
  visit.ask(fn, request, {
    done(answer) {
      const items = toArray(readItems(answer));
      if (items.length === 0) return popUp(emptyText);
      if (cache) cache.items = items;
      open(items);
    },
  });
}
