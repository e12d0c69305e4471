import { say } from "../core/language.ts";
import { type SafeHtml, setHtml, toSafeHtml } from "../core/markup.ts";
import { format, isString } from "../core/values.ts";
import { loadHtmlSync } from "../native/files.ts";
import { findText, textFilePath } from "./texts.ts";

/** Writes the texts of all elements inside `within`, or of the whole document, in the language of the app. */
export function translateElements(within?: Element | Iterable<Element>): void {
  const roots = within instanceof Element ? [within] : (within ?? [document]);
  for (const root of roots) {
    root.querySelectorAll<HTMLElement>("[data-en]").forEach(translateByDataEn);
    for (const name of TRANSLATED_ATTRIBUTES)
      for (const element of root.querySelectorAll(`[data-en-${name}]`)) translateAttribute(element, name);
    for (const element of root.querySelectorAll("[data-translation]")) {
      try {
        translate(element);
      } catch (error) {
        console.error(error);
      }
    }
  }
}

/** Writes the text of an element, or the title of a header, that has its English in `data-en`. */
function translateByDataEn(element: HTMLElement): void {
  const { dataset } = element;
  dataset.vi ??= dataset.title ?? element.textContent ?? "";
  const words = say(dataset.vi, dataset.en ?? "");
  if (dataset.title !== undefined) dataset.title = words;
  else if (element.textContent !== words) element.textContent = words;
}

/** Attributes that people read or hear. Their English is in `data-en-placeholder` and the like. */
const TRANSLATED_ATTRIBUTES = ["aria-label", "placeholder", "alt"];

function translateAttribute(element: Element, name: string): void {
  const vietnamese = `data-vi-${name}`;
  if (!element.hasAttribute(vietnamese)) element.setAttribute(vietnamese, element.getAttribute(name) ?? "");
  element.setAttribute(name, element.getAttribute(say(vietnamese, `data-en-${name}`)) ?? "");
}

function translate(element: Element): void {
  const options = element.getAttribute("data-translation-options");
  const { suffix = "" } = options ? readMap(options) : {};
  const translation = element.getAttribute("data-translation") ?? "";
  if (translation === "auto") {
    setHtml(element, appText(insertTexts(element.innerHTML)));
    return;
  }
  for (const [target, key] of Object.entries(targets(translation))) {
    const text = findText(key);
    if (!text) continue;
    if (target === "html") writeIfChanged(element, appText(`${text}${suffix}`));
    else element.setAttribute(target, `${text}${suffix}`);
  }
}

/** Writes a text only if it differs. Most are in the HTML already, and writing them would lay the page out again. */
function writeIfChanged(element: Element, text: SafeHtml): void {
  if (element.innerHTML !== text.html) setHtml(element, text);
}

/** Makes the HTML of a text of the app's own safe. Unlike others, it may name functions to call. */
const appText = (html: string) => toSafeHtml(html, { isOwnText: true });

/** Reads `data-translation`: a key, or a map from attributes to keys, with "html" for the content. */
function targets(translation: string): Record<string, string> {
  if (!/^\{.*\}$/.test(translation)) return { html: translation };
  try {
    return readMap(translation);
  } catch {
    return { html: translation };
  }
}

const readMap = (text: string): Record<string, string> => JSON.parse(text.replaceAll("'", '"'));

/** Replaces each {{key}} in HTML by its text, also inside those texts. {{file://path}} inserts a file. */
export function insertTexts(markup: string, depth = 0): string {
  return (markup ?? "").replace(/\{\{(.*?)\}\}/gs, (whole, inside: string) => {
    const key = inside.trim();
    try {
      const value = key.startsWith("file://") ? loadHtmlSync(textFilePath(key.slice(7))) : findText(key);
      // Stops at a text that contains itself
      return isString(value) && depth < 5 ? insertTexts(value, depth + 1) : key;
    } catch (error) {
      console.error(format("Exception in i18n.replaceInline. Detail: {0}", error));
      return whole;
    }
  });
}
