import { type Many, toArrayObject } from "../core/values.ts";
import type { ListItem } from "../native/actions.ts";
import { openListView } from "../native/pickers.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import type { Answer, BankRequest, FunctionName } from "./functions.ts";
import type { Visit } from "./visit.ts";

export interface ListPick<F extends FunctionName, T extends object> {
  fn: F;
  request: BankRequest<F>;
  items(answer: Answer<F>): Many<T> | undefined;
  row(item: T): ListItem;
  title: string;
  placeholder?: string;
  /** The text for the customer when the list is empty. */
  emptyText: string;
  /** A record in which the list is kept for the next tap. Without it the bank is asked each time. */
  cache?: { items?: T[] };
}

/** Asks the bank for a list and opens it on native's screen for long lists. `chosen` runs if the customer picks an item. */
export function pickFromList<F extends FunctionName, T extends object>(
  visit: Visit,
  { fn, request: ask, items: itemsOf, cache: kept, emptyText: none, row, title, placeholder }: ListPick<F, T>,
  chosen: (item: T) => void,
): void {
  const open = (items: T[]) => {
    const data = items.map((item) => ({ ...item, ...row(item) }));
    openListView({ title, placeholder, isSearchable: true, data }, visit.here(chosen));
  };
  if (kept?.items) return open(kept.items);
  visit.ask(fn, ask, {
    done(answer) {
      const items = toArrayObject(itemsOf(answer));
      if (items.length === 0) return popUp(none);
      if (kept) kept.items = items;
      open(items);
    },
  });
}
