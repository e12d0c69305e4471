import { joinHtml, type SafeHtml, safe, setHtml } from "../../core/markup.ts";
import { isEmptyText } from "../../core/values.ts";
import { getText, say } from "../../texts/texts.ts";
import { find, findIn, hide, isShown, type SelectorOrElement, show } from "../elements.ts";
import { writeValue } from "../fields/fields.ts";
import { bindClick } from "../taps/taps.ts";
import { closeOnBackdropTap, openChoiceList } from "./choices.ts";
import { popUp } from "./dialogs.ts";

/** An item of a picker or list. Callbacks get it back whole, with the caller's own fields. */
export interface SelectItem {
  label_item?: string | SafeHtml;
  value?: string | number;
  /** A second text, at the right of a list. */
  value_item?: string | SafeHtml;
}

/**
 * Opens a list of items over the page, with `currentValue` marked. Writes the tapped item into the field and passes it to `onPick`. Leaves
 * out items without a label or a value. If no others are left, only tells the customer that there is nothing to choose.
 */
export function openPicker<T extends SelectItem>(
  field: SelectorOrElement,
  items: T[],
  onPick: (item: T) => void,
  currentValue?: unknown,
  title = labelOf(field),
): void {
  const offered = items.filter(canBeChosen);
  const marked = isEmptyText(currentValue) ? items[0] : offered.filter(({ value }) => isSameChoice(value, currentValue)).at(-1);
  if (offered.length === 0) return popUp(nothingToChoose());

  const overlay = choiceOverlay(field);
  const close = () => hide(overlay);
  const rows = offered.map(
    (item) =>
      safe`<div class="item-select" aria-selected="${String(item === marked)}"><span class="lh170">${item.label_item}</span></div>`,
  );
  setHtml(
    overlay,
    safe`<div class="select-box-overlay" role="dialog" aria-label="${title}"><h2>${title}</h2>
      <div class="choices" aria-label="${title}">${rows}</div><button type="button" class="btn plain">${getText("common.close")}</button></div>`,
  );
  show(overlay);
  closeOnBackdropTap(overlay, close);
  bindClick(findIn(overlay, "button"), close);
  const [list = overlay] = findIn(overlay, ".choices");
  openChoiceList(list, findIn(list, ".item-select"), close, (_, i) => {
    const item = offered[i];
    if (!item) return;
    writeChoice(field, item);
    onPick(item);
  });
}

/** True when an item has both label and value. */
export const canBeChosen = ({ label_item, value }: SelectItem): boolean => !isEmptyText(label_item) && !isEmptyText(value);

const nothingToChoose = () =>
  say("Hiện chưa có lựa chọn nào. Quý khách vui lòng thử lại sau.", "There is nothing to choose now. Please try again later.");

/** Opens a field's list, or closes it if it is open. Writes the tapped item into the field and passes it to `onPick`. */
export function toggleList<T extends SelectItem>(
  field: SelectorOrElement,
  list: SelectorOrElement,
  items: T[],
  onPick: (item: T) => void,
): void {
  if (find(list).some(isShown)) return hide(list);
  show(list);
  fillList(list, items, (item) => {
    writeChoice(field, item);
    onPick(item);
  });
}

/**
 * Writes the items into a list. With `onPick`, also opens the list, and `onPick` gets the item that the customer taps. Without `onPick`,
 * the list isn't opened, and taps on its items do nothing.
 */
export function fillList<T extends SelectItem>(lists: SelectorOrElement, items: T[], onPick?: (item: T) => void): void {
  for (const list of find(lists)) {
    const rows = items.map(({ label_item, value_item }, i) => {
      const atRight = value_item && safe`<span class="float-right">${value_item}</span>`;
      return safe`<li class="ui-select-option" role="none"><a value="${i}"><span>${label_item}</span>${atRight}</a></li>`;
    });
    setHtml(list, joinHtml(...rows));
    if (!onPick) continue;
    const close = () => hide(list);
    closeOnBackdropTap((list.closest("[data-role=page]") ?? document).querySelectorAll(".bg-transparent"), close);
    openChoiceList(list, optionsOf(list), close, (_, i) => {
      const item = items[i];
      if (item) onPick(item);
    });
  }
}

export const optionsOf = (list: HTMLElement) => find(list.querySelectorAll(".ui-select-option a"));

/** Shows the label of an item in a field and stores its value in the attribute "value". Without an item, empties both. */
export function writeChoice(field: SelectorOrElement, item?: SelectItem): void {
  writeValue(field, item?.label_item);
  for (const el of find(field)) el.setAttribute("value", String(item?.value ?? ""));
}

/** True when two values of a picker are equal. A number also equals its text, so 1 and "01" are the same, but "1" and "01" aren't. */
export function isSameChoice(value: unknown, other: unknown): boolean {
  // biome-ignore lint/suspicious/noDoubleEquals: 1 and "01" are the same choice, while two texts must be equal
  return value == other;
}

/** Returns the hint on the field's button, as the title of its list. */
const labelOf = (field: SelectorOrElement): string =>
  find(field)[0]?.closest("button")?.querySelector(".hint")?.textContent?.trim() || getText("common.select");

/** Returns the overlay of the field's page, and adds one if there is none. */
function choiceOverlay(field: SelectorOrElement): HTMLElement {
  const page = find(field)[0]?.closest("[data-role=page]") ?? document.body;
  const [existing] = find(page.querySelectorAll(".bg-overlay.bg-select-radio"));
  if (existing) return existing;
  const overlay = document.createElement("div");
  overlay.className = "bg-overlay bg-select-radio";
  page.append(overlay);
  return overlay;
}
