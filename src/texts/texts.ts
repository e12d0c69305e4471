import { SETTING } from "../core/constants.ts";
import { i18n, say } from "../core/language.ts";
import { formatted, type Safe, setHtml } from "../core/markup.ts";
import { fireWindowEvent, format, isString } from "../core/values.ts";
import { isPreview } from "../native/device.ts";
import { loadHtmlSync, loadJson } from "../native/files.ts";
import { callNative } from "../platform/host.ts";
import type { ActionName, Args } from "../platform/messages.ts";
import { HOTLINE_TEXTS } from "./hotline.ts";
import type { TextKey } from "./keys.ts";

type Table = Record<string, unknown>;

export { i18n, language, say } from "../core/language.ts";

export const getText = (key: TextKey, fallback = ""): string => String(findText(key, fallback));

/** The text behind any key, as pages and other modules name it. An empty text is one: the fallback is for a missing key. */
export function findText(key: string, fallback?: unknown): unknown {
  const table = i18n.i18nData ?? {};
  return Object.hasOwn(table, key) ? table[key] : fallback;
}

// Loading

export function init(): void {
  i18n.lang = "vi";
  i18n.i18nData = {};
}

export const getPath = (path: string): string => format("i18n/{0}/{1}", i18n.lang, path);

/** The app always starts in one of these, whatever the phone is set to. Native switches to English afterwards. */
const START_LANGUAGES = ["vi"];

/** The language that native names, if the app may start in it. */
export async function getCurrentLanguage(): Promise<string> {
  const answer = isPreview() ? localStorage.getItem("pref_language") || "vi" : await askNative("currentLanguage");
  if (isString(answer) && START_LANGUAGES.some((code) => answer.includes(code) || code.includes(answer))) return answer;
  fireWindowEvent("event.i18n.READY");
  return "vi";
}

export async function setDefaultLanguage(code: string): Promise<void> {
  if (!code) return;
  i18n.lang = code;
  if (isPreview()) localStorage.setItem("pref_language", code);
  else await askNative("setLanguage", code);
}

/** Native's answer. A failure is as good as any: the app goes on in the language it has. */
const askNative = <A extends ActionName<"LanguagePlugin">>(action: A, ...args: Args<"LanguagePlugin", A>): Promise<unknown> =>
  new Promise((done) => callNative("LanguagePlugin", action, args, done, done));

/** Loads the texts of a language, unless some are there. */
export async function loadLocalizationFromFile(code: string): Promise<string> {
  i18n.lang = code || "vi";
  if (Object.keys(i18n.i18nData ?? {}).length > 0) return code;
  const carried = document.getElementById(`texts-${i18n.lang}`)?.textContent;
  if (!carried) return changeTable(code);
  take(JSON.parse(carried));
  carriedAlong = i18n.i18nData;
  return code;
}

/** The few texts that the page as it ships carries along: what may be said while the others are still on their way. */
let carriedAlong: Table | undefined;
let others: Promise<void> | undefined;

/** Brings the others. Whoever opens a screen waits for them, so that no text is ever missing. */
export async function bringAllTexts(): Promise<void> {
  const isWhole = () => !carriedAlong || i18n.i18nData !== carriedAlong;
  if (isWhole()) return;
  others ??= loadJson<Table>(getPath("translation"))
    .then((table) => {
      if (!isWhole()) i18n.i18nData = fillHotline(table);
    })
    .finally(() => {
      others = undefined;
    });
  await others;
}

/** Takes the texts of another language. Until they have come the old ones stay, so that no dialog is ever empty. */
export async function changeTable(code: string): Promise<string> {
  i18n.lang = code || "vi";
  const asked = i18n.lang;
  const table = await readTable();
  // Meanwhile another language may have been asked for, whose texts must stay
  if (i18n.lang !== asked) return code;
  if (table) take(table);
  else if (asked !== "vi") await loadLocalizationFromFile("vi");
  return code;
}

function take(table: Table): void {
  i18n.i18nData = fillHotline(table);
  fireWindowEvent("event.i18n.LOAD_TRANSLATION_SUCCESS");
}

async function readTable(): Promise<Table | undefined> {
  try {
    return await loadJson<Table>(getPath("translation"));
  } catch (error) {
    const step = error instanceof SyntaxError ? "eval" : "parse";
    console.error(`i18n error :: ${step} file ${getPath("translation")} bi loi, hay xem lai file nay!`);
  }
}

/** Into the table itself: a copy of its 900 texts would take a slow phone as long as translating the page. */
function fillHotline(table: Table): Table {
  for (const key of HOTLINE_TEXTS) table[key] = format(String(table[key]), SETTING.contactPhone);
  return table;
}

// Texts in the page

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
