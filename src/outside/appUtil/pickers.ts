import { log } from "../../core/log.ts";
import { format, isEmptyText } from "../../core/values.ts";
import { find, findIn, hide, isShown, type SelectorOrElement, show } from "../../screen/elements.ts";
import { closeOnBackdropTap, openChoiceList } from "../../screen/layers/choices.ts";
import {
  canBeChosen,
  fillList,
  isSameChoice,
  openPicker,
  optionsOf,
  type SelectItem,
  toggleList,
  writeChoice,
} from "../../screen/layers/pickers.ts";

/** Returns the items that have a label or a value. */
const withContent = <T extends SelectItem>(items: T[], other: "value" | "value_item"): T[] =>
  items.filter((item) => !isEmptyText(item.label_item) || !isEmptyText(item[other]));

interface RadioItem extends SelectItem {
  /** If set, `selectRadio` counts the item as equal to any value that it has to preselect. */
  icheck_default?: unknown;
}

/**
 * Writes the item with the value `preselect` into a field, or empties the field if there is no such item. Without `preselect`, writes the
 * first item. With `noDefault`, writes nothing. With `callback`, also opens a picker, and `callback` runs with the chosen item.
 */
export function selectRadio<T extends RadioItem>(
  field: SelectorOrElement,
  items: T[] | undefined,
  callback?: (item: T) => void,
  preselect?: unknown,
  noDefault?: boolean,
  title?: string,
): void {
  if (!items) return;
  const storeValue = (value: unknown) => {
    for (const el of find(field)) el.setAttribute("data-icheck", String(value));
  };
  let marked = items[0];
  if (!isEmptyText(preselect)) {
    storeValue(preselect);
    marked = items.filter((item) => canBeChosen(item) && (isSameChoice(item.value, preselect) || item.icheck_default)).at(-1);
  }
  if (!noDefault) writeChoice(field, marked);
  if (!callback) return;
  const chosen = (item: T) => {
    storeValue(item.value);
    callback(item);
  };
  openPicker(field, items, chosen, marked?.value ?? preselect, title);
}

/** Fills a list with items. With `callback`, also shows the list, and `callback` runs with the item that the customer taps. */
export function selectList<T extends SelectItem>(
  list: SelectorOrElement,
  items: T[] | undefined,
  callback?: (item: T) => void,
): void {
  if (items) fillList(list, withContent(items, "value_item"), callback);
}

/** Opens or closes a field's list. Without `callback`, closes it and writes the default item or the first one into the field. */
export function showListSelected<T extends SelectItem>(
  field: SelectorOrElement,
  list: SelectorOrElement,
  items: T[] | undefined,
  callback?: (item: T) => void,
  defaultValue?: unknown,
): void {
  if (!items) return;
  const offered = withContent(items, "value");
  if (callback) return toggleList(field, list, offered, callback);
  hide(list);
  const chosen = isEmptyText(defaultValue) ? undefined : items.find((item) => isSameChoice(item.value, defaultValue));
  writeChoice(field, chosen ?? items[0]);
  fillList(list, offered);
}

/**
 * Opens a page's list over the page's backdrop, or closes it if it is open or `flag` is "hide". `callback` runs with the chosen option. The
 * id of the list has to begin with the page's id and "_".
 */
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
  openChoiceList(list, optionsOf(list), close, (option) =>
    callback({ value: option.getAttribute("value") ?? "", text: option.textContent }),
  );
}
