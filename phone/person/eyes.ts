import type { Phone } from "../phone.ts";

/** What of the phone a person has before them, topmost first: nothing that lies under a screen of its own. */
export function surfaces({ screen, web, front }: Phone): Element[] {
  const below = front === "web" ? web.contentDocument?.body : screen.querySelector(".native");
  const layers = [...screen.querySelectorAll(".layers > .veil")];
  const covering = layers.findIndex((layer) => layer.querySelector(":scope > .screen"));
  const standing = covering < 0 ? [...(below ? [below] : []), ...layers] : layers.slice(covering);
  return [...standing, ...screen.querySelectorAll(":scope > :is(.banner, .toast)")].reverse();
}

/** The text as it is read: without what is hidden, with what stands in the fields. */
export function read(element: Element): string {
  return piece(element).replace(/\s+/g, " ").trim();
}

/** The innermost element that shows the text. */
export function findText(phone: Phone, wanted: string | RegExp): Element | undefined {
  const shows = (text: string) => (typeof wanted === "string" ? text.includes(wanted) : wanted.test(text));
  return first(surfaces(phone), (surface) => innermost(surface, shows));
}

/** What can be tapped: a control of that name, or whatever else bears just that text. */
export function findControl(phone: Phone, wanted: string): Element | undefined {
  return (
    find(phone, "button, a, input, select, textarea, [role=button], [role=tab], [role=switch]", wanted) ??
    first(surfaces(phone), (surface) =>
      innermost(
        surface,
        (text) => text.includes(wanted),
        (text) => text === wanted,
      ),
    )
  );
}

export const findField = (phone: Phone, wanted: string): Element | undefined => find(phone, "input, textarea, select", wanted);

function find(phone: Phone, kind: string, wanted: string): Element | undefined {
  // "#id", ".class" and "[attribute]" are selectors, all else is a name
  if (/^[#.[]/.test(wanted)) return first(surfaces(phone), (surface) => visible(surface, wanted)[0]);
  const all = surfaces(phone).flatMap((surface) => visible(surface, kind));
  return all.find((element) => nameOf(element) === wanted) ?? all.find((element) => nameOf(element).startsWith(wanted));
}

const visible = (surface: Element, selector: string) => [...surface.querySelectorAll(selector)].filter(isVisible);

export const isVisible = (element: Element) => element.checkVisibility({ visibilityProperty: true, opacityProperty: true });

function nameOf(element: Element): string {
  const byId = (id: string) => element.ownerDocument.getElementById(id)?.textContent ?? "";
  const labelled = element.getAttribute("aria-labelledby")?.split(" ").map(byId).join(" ");
  const labels = [...((element as HTMLInputElement).labels ?? [])].map((label) => label.textContent).join(" ");
  const name = element.getAttribute("aria-label") || labelled || labels || element.getAttribute("placeholder") || read(element);
  return (name || element.querySelector("img")?.alt || "").replace(/\s+/g, " ").trim();
}

function innermost(element: Element, holds: (text: string) => boolean, fits = holds): Element | undefined {
  const text = read(element);
  if (!holds(text)) return undefined;
  return first([...element.children], (child) => innermost(child, holds, fits)) ?? (fits(text) ? element : undefined);
}

function piece(element: Element): string {
  if (!isVisible(element)) return "";
  if (element.matches("input, textarea")) {
    const field = element as HTMLInputElement;
    return ["password", "checkbox", "radio"].includes(field.type) ? "" : field.value || field.placeholder;
  }
  if (element.matches("select")) return (element as HTMLSelectElement).selectedOptions[0]?.text ?? "";
  const inner = [...element.childNodes].map((node) => {
    if (node.nodeType === Node.TEXT_NODE) return node.textContent;
    return node.nodeType === Node.ELEMENT_NODE ? piece(node as Element) : "";
  });
  const flows = element.ownerDocument.defaultView?.getComputedStyle(element).display === "inline" && element.tagName !== "BR";
  return flows ? inner.join("") : ` ${inner.join("")} `;
}

function first<A, B>(all: A[], f: (one: A) => B | undefined): B | undefined {
  for (const one of all) {
    const found = f(one);
    if (found !== undefined) return found;
  }
}
