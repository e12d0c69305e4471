import type { Phone } from "../phone.ts";

/** Returns the parts of the phone that the customer can see, topmost first. What lies under a full screen isn't among them. */
export function surfaces({ screen, web, front }: Phone): Element[] {
  const below = front === "web" ? web.contentDocument?.body : screen.querySelector(".native");
  const layers = [...screen.querySelectorAll(".layers > .veil")];
  const covering = layers.findIndex((layer) => layer.querySelector(":scope > .screen"));
  const uncovered = covering < 0 ? [...(below ? [below] : []), ...layers] : layers.slice(covering);
  return [...uncovered, ...screen.querySelectorAll(":scope > :is(.banner, .toast)")].reverse();
}

/** Returns an element's text as the customer reads it: without hidden parts, and with the values of its fields. */
export function readText(element: Element): string {
  return visibleTextOf(element).replace(/\s+/g, " ").trim();
}

/** Finds the innermost visible element that shows a text. */
export function findText(phone: Phone, wanted: string | RegExp): Element | undefined {
  const shows = (text: string) => (typeof wanted === "string" ? text.includes(wanted) : wanted.test(text));
  return findFirst(surfaces(phone), (surface) => findInnermost(surface, shows));
}

/** Finds what can be tapped: a control by its name or selector, else an element with exactly that text. */
export function findControl(phone: Phone, wanted: string): Element | undefined {
  return (
    findByName(phone, "button, a, input, select, textarea, [role=button], [role=tab], [role=switch]", wanted) ??
    findFirst(surfaces(phone), (surface) =>
      findInnermost(
        surface,
        (text) => text.includes(wanted),
        (text) => text === wanted,
      ),
    )
  );
}

/** Finds a field by its label, its placeholder or a selector. */
export const findField = (phone: Phone, wanted: string): Element | undefined =>
  findByName(phone, "input, textarea, select", wanted);

/** Finds a visible element by a selector, or one of a kind by its name. A name that only begins like that will do. */
function findByName(phone: Phone, kind: string, wanted: string): Element | undefined {
  // "#id", ".class" and "[attribute]" are selectors; anything else is a name
  if (/^[#.[]/.test(wanted)) return findFirst(surfaces(phone), (surface) => findVisible(surface, wanted)[0]);
  const all = surfaces(phone).flatMap((surface) => findVisible(surface, kind));
  return all.find((element) => nameOf(element) === wanted) ?? all.find((element) => nameOf(element).startsWith(wanted));
}

const findVisible = (surface: Element, selector: string) => [...surface.querySelectorAll(selector)].filter(isVisible);

export const isVisible = (element: Element) => element.checkVisibility({ visibilityProperty: true, opacityProperty: true });

/** Returns an element's accessible name: its label, else its placeholder or text. */
function nameOf(element: Element): string {
  const byId = (id: string) => element.ownerDocument.getElementById(id)?.textContent ?? "";
  const labelled = element.getAttribute("aria-labelledby")?.split(" ").map(byId).join(" ");
  const labels = [...((element as HTMLInputElement).labels ?? [])].map((label) => label.textContent).join(" ");
  const name =
    element.getAttribute("aria-label") || labelled || labels || element.getAttribute("placeholder") || readText(element);
  return (name || element.querySelector("img")?.alt || "").replace(/\s+/g, " ").trim();
}

/** Finds the innermost element whose text passes `holds`, and `fits` if that is given. */
function findInnermost(element: Element, holds: (text: string) => boolean, fits = holds): Element | undefined {
  const text = readText(element);
  if (!holds(text)) return undefined;
  return findFirst([...element.children], (child) => findInnermost(child, holds, fits)) ?? (fits(text) ? element : undefined);
}

function visibleTextOf(element: Element): string {
  if (!isVisible(element)) return "";
  if (element.matches("input, textarea")) {
    const field = element as HTMLInputElement;
    return ["password", "checkbox", "radio"].includes(field.type) ? "" : field.value || field.placeholder;
  }
  if (element.matches("select")) return (element as HTMLSelectElement).selectedOptions[0]?.text ?? "";
  const inner = [...element.childNodes].map((node) => {
    if (node.nodeType === Node.TEXT_NODE) return node.textContent;
    return node.nodeType === Node.ELEMENT_NODE ? visibleTextOf(node as Element) : "";
  });
  const flows = element.ownerDocument.defaultView?.getComputedStyle(element).display === "inline" && element.tagName !== "BR";
  return flows ? inner.join("") : ` ${inner.join("")} `;
}

function findFirst<A, B>(all: A[], f: (one: A) => B | undefined): B | undefined {
  for (const one of all) {
    const found = f(one);
    if (found !== undefined) return found;
  }
}
