import { join, type Safe, safe, setHtml } from "../../core/markup.ts";
import { isEmptyStr } from "../../core/values.ts";
import { getText, say } from "../../texts/texts.ts";
import { find, findIn, hide, isShown, type Ref, show } from "../elements.ts";
import { setValueElement } from "../fields/fields.ts";
import { bindClick } from "../taps/taps.ts";
import { bindChoices, closeOnBackdropTap } from "./choices.ts";
import { popUp } from "./dialogs.ts";

/** An item of a picker. The callback gets it back whole, with the caller's own fields. */
export interface SelectItem {
  label_item?: string | Safe;
  value?: string | number;
  /** A second text, at the right of a list. */
  value_item?: string | Safe;
}

/**
 * Opens a picker over the page. The item with the value `now` is marked, or the first one if `now` is empty. The field then shows the label
 * of the chosen item and has its value in the attribute "value". Items without a label or value are left out. If none is left, the customer
 * is told.
 */
export function pickItem<T extends SelectItem>(
  field: Ref,
  items: T[],
  chosen: (item: T) => void,
  now?: unknown,
  title = labelOf(field),
): void {
  const offered = items.filter(canBeChosen);
  const marked = isEmptyStr(now) ? items[0] : offered.filter(({ value }) => isSame(value, now)).at(-1);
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
  bindChoices(list, findIn(list, ".item-select"), close, (_, i) => {
    const item = offered[i];
    if (!item) return;
    writeChoice(field, item);
    chosen(item);
  });
}

export const canBeChosen = ({ label_item, value }: SelectItem): boolean => !isEmptyStr(label_item) && !isEmptyStr(value);

const nothingToChoose = () =>
  say("Hiện chưa có lựa chọn nào. Quý khách vui lòng thử lại sau.", "There is nothing to choose now. Please try again later.");

/** Opens or closes the list of a field. The field then shows the label of the chosen item and has its value in the attribute "value". */
export function toggleList<T extends SelectItem>(field: Ref, list: Ref, items: T[], chosen: (item: T) => void): void {
  if (find(list).some(isShown)) return hide(list);
  show(list);
  fillList(list, items, (item) => {
    writeChoice(field, item);
    chosen(item);
  });
}

/** Fills lists with items. `chosen` runs when the customer taps one. */
export function fillList<T extends SelectItem>(listRef: Ref, items: T[], chosen?: (item: T) => void): void {
  for (const list of find(listRef)) {
    const rows = items.map(({ label_item, value_item }, i) => {
      const more = value_item && safe`<span class="float-right">${value_item}</span>`;
      return safe`<li class="ui-select-option" role="none"><a value="${i}"><span>${label_item}</span>${more}</a></li>`;
    });
    setHtml(list, join(...rows));
    if (!chosen) continue;
    const close = () => hide(list);
    closeOnBackdropTap((list.closest("[data-role=page]") ?? document).querySelectorAll(".bg-transparent"), close);
    bindChoices(list, optionsOf(list), close, (_, i) => {
      const item = items[i];
      if (item) chosen(item);
    });
  }
}

export const optionsOf = (list: HTMLElement) => find(list.querySelectorAll(".ui-select-option a"));

/** Shows the label of an item in a field and keeps its value in the attribute "value". */
export function writeChoice(field: Ref, item?: SelectItem): void {
  setValueElement(field, item?.label_item);
  for (const el of find(field)) el.setAttribute("value", String(item?.value ?? ""));
}

/** True when two values mean the same choice, as 1 and "01" do. */
export function isSame(value: unknown, other: unknown): boolean {
  // biome-ignore lint/suspicious/noDoubleEquals: 1 and "01" are the same choice, while two texts must be equal
  return value == other;
}

/** Returns the hint on the field's button, as the title of its list. */
const labelOf = (field: Ref): string =>
  find(field)[0]?.closest("button")?.querySelector(".hint")?.textContent?.trim() || getText("common.select");

/** Returns the overlay of the field's page, and adds one if there is none. */
function choiceOverlay(field: Ref): HTMLElement {
  const page = find(field)[0]?.closest("[data-role=page]") ?? document.body;
  const [existing] = find(page.querySelectorAll(".bg-overlay.bg-select-radio"));
  if (existing) return existing;
  const overlay = document.createElement("div");
  overlay.className = "bg-overlay bg-select-radio";
  page.append(overlay);
  return overlay;
}
