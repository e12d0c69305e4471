import type { Phone } from "../phone.ts";
import { readText } from "./find.ts";

/** A place on the phone's screen, in pixels from the top left corner. */
export type Spot = Record<"x" | "y", number>;

/** Scrolls an element into view and taps its middle. Returns the place, or a text that says why a customer couldn't tap it. */
export function tapElement(phone: Phone, element: Element): Spot | string {
  if (element.matches(":disabled, [aria-disabled=true]")) return "it is disabled";
  // Several phones may be on the test's page. An element fixed to the page's edge doesn't scroll the phone into view
  phone.screen.scrollIntoView({ behavior: "instant" });
  element.scrollIntoView({ block: "center", inline: "nearest", behavior: "instant" });
  const box = element.getClientRects()[0];
  if (!box || box.width === 0 || box.height === 0) return "it has no size on the screen";
  const x = box.x + box.width / 2;
  const y = box.y + box.height / 2;

  const hit = element.ownerDocument.elementFromPoint(x, y);
  if (!hit) return "it lies outside the screen";
  const reached = element.contains(hit) || hit.closest("label")?.control === element;
  const cover = reached ? findNativeCover(phone, element, x, y) : hit;
  if (cover)
    return `another element covers it: <${cover.tagName.toLowerCase()} class="${cover.className}"> ${readText(cover).slice(0, 80)}`;
  const frame = element.ownerDocument === document ? { x: 0, y: 0 } : phone.web.getBoundingClientRect();
  const screen = phone.screen.getBoundingClientRect();
  sendTap(hit, x, y);
  return { x: frame.x + x - screen.x, y: frame.y + y - screen.y };
}

/** Taps whatever is at a place on the screen. */
export function tapSpot({ screen, web }: Phone, spot: Spot): void {
  const edge = screen.getBoundingClientRect();
  const [x, y] = [edge.x + spot.x, edge.y + spot.y];
  const hit = document.elementFromPoint(x, y);
  if (hit !== web) return hit ? sendTap(hit, x, y) : undefined;
  const frame = web.getBoundingClientRect();
  const inner = web.contentDocument?.elementFromPoint(x - frame.x, y - frame.y);
  if (inner) sendTap(inner, x - frame.x, y - frame.y);
}

/** Replaces the value of the focused field, key by key. "\n" presses Enter. In a select, chooses the option with this text. */
export function typeInto(field: Element, value: string): void {
  const page = field.ownerDocument;
  if (field.matches("select")) return selectOption(field as HTMLSelectElement, value);
  (field as HTMLInputElement).select();
  if ((field as HTMLInputElement).value) page.execCommand("delete");
  for (const character of value) {
    const init = { key: character === "\n" ? "Enter" : character, bubbles: true, cancelable: true };
    if (!field.dispatchEvent(new KeyboardEvent("keydown", init))) continue;
    // The page may have moved the focus on that key. Enter presses a focused button
    const focused = page.activeElement;
    if (character === "\n" && focused?.matches("button")) (focused as HTMLElement).click();
    // A real key fires this event, but the command doesn't
    field.dispatchEvent(new InputEvent("beforeinput", { data: character, inputType: "insertText", bubbles: true }));
    page.execCommand("insertText", false, character);
    field.dispatchEvent(new KeyboardEvent("keyup", init));
  }
}

/** Returns native's element that covers a point of the page, if there is one. `x` and `y` are the point's place in the web view. */
function findNativeCover({ web }: Phone, element: Element, x: number, y: number): Element | undefined {
  if (element.ownerDocument === document) return undefined;
  const frame = web.getBoundingClientRect();
  const hit = document.elementFromPoint(frame.x + x, frame.y + y);
  return hit === web ? undefined : (hit ?? web);
}

/** Fires the pointer and mouse events of a tap on an element, and moves the focus. */
function sendTap(hit: Element, clientX: number, clientY: number): void {
  const init = { bubbles: true, cancelable: true, composed: true, clientX, clientY, view: hit.ownerDocument.defaultView };
  const finger = { ...init, pointerType: "touch", isPrimary: true, pointerId: 1 };
  hit.dispatchEvent(new PointerEvent("pointerdown", finger));
  hit.dispatchEvent(new PointerEvent("pointerup", finger));
  if (hit.dispatchEvent(new MouseEvent("mousedown", { ...init, detail: 1 }))) moveFocus(hit);
  hit.dispatchEvent(new MouseEvent("mouseup", { ...init, detail: 1 }));
  hit.dispatchEvent(new MouseEvent("click", { ...init, detail: 1 }));
}

function moveFocus(hit: Element): void {
  const focusable =
    hit.closest<HTMLElement>("a[href], button, input, select, textarea, [tabindex]") ?? hit.closest("label")?.control;
  if (focusable) (focusable as HTMLElement).focus();
  else (hit.ownerDocument.activeElement as HTMLElement | null)?.blur?.();
}

function selectOption(list: HTMLSelectElement, label: string): void {
  const option = [...list.options].find(({ text }) => text.trim() === label);
  if (!option)
    throw new Error(`The select has no option "${label}". It has: ${[...list.options].map(({ text }) => text).join(", ")}`);
  list.value = option.value;
  list.dispatchEvent(new Event("input", { bubbles: true }));
  list.dispatchEvent(new Event("change", { bubbles: true }));
}
