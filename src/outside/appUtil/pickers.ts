import { log } from "../../core/log.ts";
import { format, isEmptyStr } from "../../core/values.ts";
import { find, findIn, hide, isShown, type Ref, show } from "../../screen/elements.ts";
import { bindChoices, closeOnBackdropTap } from "../../screen/layers/choices.ts";
import {
  canBeChosen,
  fillList,
  isSame,
  optionsOf,
  pickItem,
  type SelectItem,
  toggleList,
  writeChoice,
} from "../../screen/layers/pickers.ts";

/** Returns the items that have a label or a value. */
const areComplete = <T extends SelectItem>(items: T[], other: "value" | "value_item"): T[] =>
  items.filter((item) => !isEmptyStr(item.label_item) || !isEmptyStr(item[other]));

interface RadioItem extends SelectItem {
  /** True if the item is preselected, whatever its value. It counts only when a value to preselect is given. */
  icheck_default?: unknown;
}

/**
 * Writes the item with the value `preselect` into a field, or the first item if none is given. With `noDefault` it writes none. With a
 * callback it opens a picker over the page, and the callback runs with the chosen item.
 */
export function selectRadio<T extends RadioItem>(
  field: Ref,
  items: T[] | undefined,
  callback?: (item: T) => void,
  preselect?: unknown,
  noDefault?: boolean,
  title?: string,
): void {
  if (!items) return;
  const keep = (value: unknown) => {
    for (const el of find(field)) el.setAttribute("data-icheck", String(value));
  };
  let marked = items[0];
  if (!isEmptyStr(preselect)) {
    keep(preselect);
    marked = items.filter((item) => canBeChosen(item) && (isSame(item.value, preselect) || item.icheck_default)).at(-1);
  }
  if (!noDefault) writeChoice(field, marked);
  if (!callback) return;
  const chosen = (item: T) => {
    keep(item.value);
    callback(item);
  };
  pickItem(field, items, chosen, marked?.value ?? preselect, title);
}

/** Fills a list with items but doesn't show it. `callback` runs when the customer taps one. */
export function selectList<T extends SelectItem>(list: Ref, items: T[] | undefined, callback?: (item: T) => void): void {
  if (items) fillList(list, areComplete(items, "value_item"), callback);
}

/** With a callback, opens or closes a field's list. Without one, writes the item with the default value into the field, else the first. */
export function showListSelected<T extends SelectItem>(
  field: Ref,
  list: Ref,
  items: T[] | undefined,
  callback?: (item: T) => void,
  defaultValue?: unknown,
): void {
  if (!items) return;
  const offered = areComplete(items, "value");
  if (callback) return toggleList(field, list, offered, callback);
  hide(list);
  const chosen = isEmptyStr(defaultValue) ? undefined : items.find((item) => isSame(item.value, defaultValue));
  writeChoice(field, chosen ?? items[0]);
  fillList(list, offered);
}

/** Opens a list that is part of a page, over the page's backdrop, or closes it if it is open. `callback` runs with the chosen option. */
export function toggleBgOverlay(
  listId: string,
  flag: "show" | "hide" | undefined,
  callback: (pick: { value: string; text: string }) => void,
): void {
  const [list] = find(listId);
  if (!list) return;
  const backdrop = findIn(listId.split("_")[0], ".bg-overlay");
  const close = () => {
    hide(list);
    hide(backdrop);
  };
  if (isShown(list) || flag === "hide") {
    close();
    return;
  }
  if (flag && flag !== "show") {
    log(format("Flag {0} not defined", flag));
    return;
  }
  show(backdrop);
  show(list);
  closeOnBackdropTap(backdrop, close);
  bindChoices(list, optionsOf(list), close, (option) =>
    callback({ value: option.getAttribute("value") ?? "", text: option.textContent }),
  );
}
