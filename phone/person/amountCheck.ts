import type { Phone } from "../phone.ts";
import { isVisible } from "./find.ts";

/** Makes a check for amounts that can't be read whole. `check` finds them on the page and adds them to `broken`, each with the reason. */
export function makeAmountCheck(phone: Phone) {
  const checked = new Set<string>();
  const broken = new Set<string>();
  const check = () => {
    const page = phone.web.contentDocument;
    const active = phone.front === "web" && page?.querySelector(".ui-page-active");
    if (!page || !active) return;
    const state = active.innerHTML;
    if (!checked.has(state)) for (const problem of findBrokenAmounts(page)) broken.add(`${active.id}: ${problem}`);
    checked.add(state);
  };
  return { check, broken };
}

const AMOUNT = /\d{1,3}(?:,\d{3})+/;

/** Returns the visible amounts that are broken over two lines, cut off or covered by another text, each with the reason. */
function findBrokenAmounts({ body }: Document): string[] {
  const pieces = textsIn(body).flatMap((text) => lineBoxesOf(text).map((box) => ({ text, box, layer: scrollingPartOf(text) })));
  const problemOf = (text: Text, [box, ...more]: DOMRect[]) => {
    if (!box) return undefined;
    if (more.some(({ top }) => top !== box.top)) return "is broken over two lines";
    if (isCut(box, text.parentElement)) return "is cut off";
    const layer = scrollingPartOf(text);
    const cover = pieces.find((other) => other.text !== text && other.layer === layer && overlap(other.box, box));
    return cover && `is covered by "${cover.text.data.trim()}"`;
  };
  const inTexts = textsIn(body).flatMap((text) =>
    Array.from(text.data.matchAll(new RegExp(AMOUNT, "g")), ({ 0: amount, index }) => {
      const problem = problemOf(text, lineBoxesOf(text, index, index + amount.length));
      return problem ? `${amount} ${problem}` : "";
    }),
  );
  const inFields = Array.from(body.querySelectorAll("input"), (field) =>
    isVisible(field) && AMOUNT.test(field.value) && field.scrollWidth > field.clientWidth ? `${field.value} is cut off` : "",
  );
  return [...inTexts, ...inFields].filter(Boolean);
}

function textsIn(body: Element): Text[] {
  const walker = body.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  return texts.filter(({ data, parentElement }) => data.trim() && parentElement && isVisible(parentElement));
}

/** Returns the boxes of a text, one for each line. */
function lineBoxesOf(text: Text, from = 0, to = text.length): DOMRect[] {
  const range = text.ownerDocument.createRange();
  range.setStart(text, from);
  range.setEnd(text, to);
  return [...range.getClientRects()];
}

const styleOf = (element: Element) => (element.ownerDocument.defaultView as Window).getComputedStyle(element);

/** Returns the element with which a text scrolls or stays fixed. Texts of different ones may pass over each other. */
function scrollingPartOf({ parentElement }: Text): Element | null {
  let element = parentElement;
  for (; element; element = element.parentElement) {
    const { position, overflowY, clipPath } = styleOf(element);
    if (position === "fixed" || overflowY !== "visible" || clipPath !== "none") break;
  }
  return element;
}

/** True if the screen or an element around a text's box cuts off part of it. What the customer can scroll to isn't cut off. */
function isCut(box: DOMRect, around: Element | null): boolean {
  if (!around) return false;
  const { overflowX, overflowY, position } = styleOf(around);
  const isFixed = position === "fixed" || !around.parentElement;
  const frame = (isFixed ? around.ownerDocument.documentElement : around).getBoundingClientRect();
  const isBeside = box.left < frame.left - 1 || box.right > frame.right + 1;
  const isBelow = box.top < frame.top - 1 || box.bottom > frame.bottom + 1;
  if (isFixed) return isBeside || isBelow;
  if ((overflowX !== "visible" && isBeside) || (/hidden|clip/.test(overflowY) && isBelow)) return true;
  return isCut(/auto|scroll/.test(overflowY) ? frame : box, around.parentElement);
}

const overlap = (a: DOMRect, b: DOMRect) =>
  Math.min(a.right, b.right) - Math.max(a.left, b.left) > 2 && Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > 6;
