import { i18n } from "../core/language.ts";
import { fireWindowEvent, format, isString } from "../core/values.ts";
import { isPreview } from "../native/device.ts";
import { loadJson } from "../native/files.ts";
import { askInTime } from "../native/inTime.ts";
import type { ActionName, Args } from "../platform/messages.ts";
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

/** Native's answer. Without one the app goes on in the language it has. */
const askNative = <A extends ActionName<"LanguagePlugin">>(action: A, ...args: Args<"LanguagePlugin", A>): Promise<unknown> =>
  new Promise((done) => askInTime("LanguagePlugin", action, args, undefined, done));

let change: Promise<unknown> = Promise.resolve();

/** Native has named another language: whoever waits for `spoken` speaks it. */
export function speakAfter(changed: Promise<unknown>): void {
  change = changed.catch(reportError);
}

/** Over once the app speaks the language that native has named last. */
export const spoken = (): Promise<unknown> => change;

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
      if (!isWhole()) i18n.i18nData = table;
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
  i18n.i18nData = table;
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
