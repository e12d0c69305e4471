import { say } from "../core/language.ts";
import { formatted, type Safe, setHtml } from "../core/markup.ts";
import { format, isString } from "../core/values.ts";
import { loadHtmlSync } from "../native/files.ts";
import { findText, getPath } from "./texts.ts";

/**
 * Writes the texts of the elements inside, or of the whole document. `data-translation` holds a key, or a map from
 * attributes to keys with "html" for the element's content. An element whose text is missing keeps what it shows.
 */
export function replaceElementsText(within?: Element | Iterable<Element>): void {
  const roots = within instanceof Element ? [within] : (within ?? [document]);
  for (const root of roots) {
    root.querySelectorAll<HTMLElement>("[data-en]").forEach(chooseWords);
    for (const name of SPOKEN) for (const element of root.querySelectorAll(`[data-en-${name}]`)) chooseAttribute(element, name);
    for (const element of root.querySelectorAll("[data-translation]")) {
      try {
        translate(element);
      } catch (error) {
        console.error(error);
      }
    }
  }
}

/** A text that no table holds brings its English along in `data-en`; of a header that is its title. */
function chooseWords(element: HTMLElement): void {
  const { dataset } = element;
  dataset.vi ??= dataset.title ?? element.textContent ?? "";
  const words = say(dataset.vi, dataset.en ?? "");
  if (dataset.title !== undefined) dataset.title = words;
  else if (element.textContent !== words) element.textContent = words;
}

/** The attributes that people read or hear. `data-en-placeholder` and the like hold their English. */
const SPOKEN = ["aria-label", "placeholder", "alt"];

function chooseAttribute(element: Element, name: string): void {
  const vietnamese = `data-vi-${name}`;
  if (!element.hasAttribute(vietnamese)) element.setAttribute(vietnamese, element.getAttribute(name) ?? "");
  element.setAttribute(name, element.getAttribute(say(vietnamese, `data-en-${name}`)) ?? "");
}

function translate(element: Element): void {
  const options = element.getAttribute("data-translation-options");
  const { suffix = "" } = options ? readMap(options) : {};
  const wanted = element.getAttribute("data-translation") ?? "";
  if (wanted === "auto") {
    setHtml(element, ownText(replaceInline(element.innerHTML)));
    return;
  }
  for (const [target, key] of Object.entries(targets(wanted))) {
    const text = findText(key);
    if (!text) continue;
    if (target === "html") write(element, ownText(`${text}${suffix}`));
    else element.setAttribute(target, `${text}${suffix}`);
  }
}

/** Most texts of a page stand there in Vietnamese already: written again, they would have the page laid out again. */
function write(element: Element, text: Safe): void {
  if (element.innerHTML !== text.html) setHtml(element, text);
}

/** The app's own texts may name functions to call. */
const ownText = (html: string) => formatted(html, { calls: true });

function targets(wanted: string): Record<string, string> {
  if (!/^\{.*\}$/.test(wanted)) return { html: wanted };
  try {
    return readMap(wanted);
  } catch {
    return { html: wanted };
  }
}

const readMap = (text: string): Record<string, string> => JSON.parse(text.replaceAll("'", '"'));

/** Fills each {{key}} of a text, and those inside the values; {{file://path}} takes a file of the language. */
export function replaceInline(markup: string, depth = 0): string {
  return (markup ?? "").replace(/\{\{(.*?)\}\}/gs, (whole, inside: string) => {
    const key = inside.trim();
    try {
      const value = key.startsWith("file://") ? loadHtmlSync(getPath(key.slice(7))) : findText(key);
      // A text may name itself
      return isString(value) && depth < 5 ? replaceInline(value, depth + 1) : key;
    } catch (error) {
      console.error(format("Exception in i18n.replaceInline. Detail: {0}", error));
      return whole;
    }
  });
}
