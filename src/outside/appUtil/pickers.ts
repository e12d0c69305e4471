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

const areComplete = <T extends SelectItem>(items: T[], other: "value" | "value_item"): T[] =>
  items.filter((item) => !isEmptyStr(item.label_item) || !isEmptyStr(item[other]));

interface RadioItem extends SelectItem {
  /** Chosen from the start, when a value to preselect is given. */
  icheck_default?: unknown;
}

/**
 * Writes the preselected item into the field, or the first one when no value is given, unless `noDefault` is true. With a callback
 * it also lets the user choose another over the page.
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

/** Fills an option list, which the caller shows. */
export function selectList<T extends SelectItem>(list: Ref, items: T[] | undefined, callback?: (item: T) => void): void {
  if (items) fillList(list, areComplete(items, "value_item"), callback);
}

/**
 * Without a callback, writes the item with the default value (or the first) into the field. With one, opens the field's
 * list, or closes it when it is open.
 */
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

/** Opens an option list that stands in the page, over its page's backdrop; an open one closes. */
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
