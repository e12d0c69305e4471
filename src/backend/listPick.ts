import { type Many, toArrayObject } from "../core/values.ts";
import { hideLoading, type ListItem, openListView, showLoading } from "../native/plugins.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { ask } from "./client.ts";
import type { Answer, Ask, FunctionName, RequestParts } from "./functions.ts";

export interface ListPick<F extends FunctionName, T extends object> {
  fn: F;
  ask: Ask<F> & RequestParts;
  items(answer: Answer<F>): Many<T> | undefined;
  row(item: T): ListItem;
  title: string;
  placeholder?: string;
  /** What the customer is told when there is nothing to choose from. */
  none: string;
  /** Keeps the list for the next tap. */
  kept?: { items?: T[] };
}

/** Asks for a list and has the customer choose from it, on native's searchable list. Leaving it without a choice does nothing. */
export function pickFromList<F extends FunctionName, T extends object>(pick: ListPick<F, T>, chosen: (item: T) => void): void {
  const { fn, kept, none, row, title, placeholder } = pick;
  const open = (items: T[]) => {
    const data = items.map((item) => ({ ...item, ...row(item) }));
    openListView({ title, placeholder, isSearchable: true, data }, chosen);
  };
  if (kept?.items) {
    open(kept.items);
    return;
  }
  showLoading();
  ask(fn, pick.ask, (answer) => {
    const items = toArrayObject(pick.items(answer));
    if (items.length === 0) return popUp(none);
    if (kept) kept.items = items;
    hideLoading();
    open(items);
  });
}
