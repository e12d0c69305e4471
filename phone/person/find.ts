import type { Phone } from "../phone.ts";

/** Returns the messages, layers, and page or home screen that the customer can see, topmost first. A full screen hides all below it. */
export function findVisibleParts({ screen, web, front }: Phone): Element[] {
  const below = front === "web" ? web.contentDocument?.body : screen.querySelector(".native");
  const layers = [...screen.querySelectorAll(".layers > .veil")];
  const covering = layers.findIndex((layer) => layer.querySelector(":scope > .screen"));
  const uncovered = covering < 0 ? [...(below ? [below] : []), ...layers] : layers.slice(covering);
  return [...uncovered, ...screen.querySelectorAll(":scope > :is(.banner, .toast)")].reverse();
}

/** Returns an element's text as the customer reads it: without hidden parts, and with the values or placeholders of fields. */
export function readText(element: Element): string {
  return readVisibleText(element).replace(/\s+/g, " ").trim();
}

/** Returns the innermost visible element that contains a text, or undefined. */
export function findText(phone: Phone, wanted: string | RegExp): Element | undefined {
  const shows = (text: string) => (typeof wanted === "string" ? text.includes(wanted) : wanted.test(text));
  return findFirst(findVisibleParts(phone), (surface) => findInnermost(surface, shows));
}

/** Returns a visible control by a selector, its name or the beginning of it, else an element with exactly this text, or undefined. */
export function findControl(phone: Phone, wanted: string): Element | undefined {
  return (
    findByName(phone, "button, a, input, select, textarea, [role=button], [role=tab], [role=switch]", wanted) ??
    findFirst(findVisibleParts(phone), (surface) =>
      findInnermost(
        surface,
        (text) => text.includes(wanted),
        (text) => text === wanted,
      ),
    )
  );
}

/** Returns a visible field by its label, its placeholder or a selector, or undefined. */
export const findField = (phone: Phone, wanted: string): Element | undefined =>
  findByName(phone, "input, textarea, select", wanted);

/** Returns a visible element by a selector, or one that matches `kind` by its name or the beginning of it. */
function findByName(phone: Phone, kind: string, wanted: string): Element | undefined {
  // "#id", ".class" and "[attribute]" are selectors. Anything else is a name
  if (/^[#.[]/.test(wanted)) return findFirst(findVisibleParts(phone), (surface) => findVisible(surface, wanted)[0]);
  const all = findVisibleParts(phone).flatMap((surface) => findVisible(surface, kind));
  return all.find((element) => readName(element) === wanted) ?? all.find((element) => readName(element).startsWith(wanted));
}

const findVisible = (surface: Element, selector: string) => [...surface.querySelectorAll(selector)].filter(isVisible);

export const isVisible = (element: Element) => element.checkVisibility({ visibilityProperty: true, opacityProperty: true });

/** Returns an element's accessible name, which is its label, else its placeholder or text. */
function readName(element: Element): string {
  const byId = (id: string) => element.ownerDocument.getElementById(id)?.textContent ?? "";
  const labelled = element.getAttribute("aria-labelledby")?.split(" ").map(byId).join(" ");
  const labels = [...((element as HTMLInputElement).labels ?? [])].map((label) => label.textContent).join(" ");
  const name =
    element.getAttribute("aria-label") || labelled || labels || element.getAttribute("placeholder") || readText(element);
  return (name || element.querySelector("img")?.alt || "").replace(/\s+/g, " ").trim();
}

/** Returns the innermost element whose text passes `matches`. The texts of all elements around it must pass `mayContain`. */
function findInnermost(element: Element, mayContain: (text: string) => boolean, matches = mayContain): Element | undefined {
  const text = readText(element);
  if (!mayContain(text)) return undefined;
  return (
    findFirst([...element.children], (child) => findInnermost(child, mayContain, matches)) ??
    (matches(text) ? element : undefined)
  );
}

function readVisibleText(element: Element): string {
  if (!isVisible(element)) return "";
  if (element.matches("input, textarea")) {
    const field = element as HTMLInputElement;
    return ["password", "checkbox", "radio"].includes(field.type) ? "" : field.value || field.placeholder;
  }
  if (element.matches("select")) return (element as HTMLSelectElement).selectedOptions[0]?.text ?? "";
  const inner = [...element.childNodes].map((node) => {
    if (node.nodeType === Node.TEXT_NODE) return node.textContent;
    return node.nodeType === Node.ELEMENT_NODE ? readVisibleText(node as Element) : "";
  });
  const isInline = element.ownerDocument.defaultView?.getComputedStyle(element).display === "inline" && element.tagName !== "BR";
  return isInline ? inner.join("") : ` ${inner.join("")} `;
}

/** Returns the first result of `find` that isn't undefined. */
function findFirst<A, B>(items: A[], find: (item: A) => B | undefined): B | undefined {
  for (const item of items) {
    const found = find(item);
    if (found !== undefined) return found;
  }
}
