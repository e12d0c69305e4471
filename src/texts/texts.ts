import { i18n } from "../core/language.ts";
import { fireWindowEvent, format, isString } from "../core/values.ts";
import { isPreview } from "../native/device.ts";
import { loadJson } from "../native/files.ts";
import { askWithTimeLimit } from "../native/timeLimit.ts";
import type { ActionName, Args } from "../platform/messages.ts";
import type { TextKey } from "./keys.ts";

type Table = Record<string, unknown>;

export { i18n, language, say } from "../core/language.ts";

/** Returns the text of a key in the language of the app, or `fallback` if there is no such key. */
export const getText = (key: TextKey, fallback = ""): string => String(findText(key, fallback));

/** Returns the text of any key, as views and other modules name it, or `fallback` if there is no such key. */
export function findText(key: string, fallback?: unknown): unknown {
  const table = i18n.i18nData ?? {};
  return Object.hasOwn(table, key) ? table[key] : fallback;
}

// Loading

/** Sets the language to Vietnamese and removes all texts. */
export function resetTexts(): void {
  i18n.lang = "vi";
  i18n.i18nData = {};
}

/** Returns the path of a file of texts in the language of the app. */
export const textFilePath = (path: string): string => format("i18n/{0}/{1}", i18n.lang, path);

/** The languages in which the app may start, whatever the phone is set to. Native switches to English afterwards. */
const START_LANGUAGES = ["vi"];

/**
 * Asks native for its language. If that isn't Vietnamese, in which the app always starts, or native doesn't answer, raises the event
 * "event.i18n.READY" and returns "vi".
 */
export async function askNativeForLanguage(): Promise<string> {
  const answer = isPreview() ? localStorage.getItem("pref_language") || "vi" : await askNative("currentLanguage");
  if (isString(answer) && START_LANGUAGES.some((code) => answer.includes(code) || code.includes(answer))) return answer;
  fireWindowEvent("event.i18n.READY");
  return "vi";
}

/** Sets the language of the app and stores it in native. Loads no texts. */
export async function storeLanguage(code: string): Promise<void> {
  if (!code) return;
  i18n.lang = code;
  if (isPreview()) localStorage.setItem("pref_language", code);
  else await askNative("setLanguage", code);
}

/** Calls one of native's actions for the language. Resolves to undefined if native doesn't answer. */
const askNative = <A extends ActionName<"LanguagePlugin">>(action: A, ...args: Args<"LanguagePlugin", A>): Promise<unknown> =>
  new Promise((done) => askWithTimeLimit("LanguagePlugin", action, args, undefined, done));

let change: Promise<unknown> = Promise.resolve();

/** Makes `whenLanguageChanged` wait for a change of language. */
export function trackLanguageChange(changed: Promise<unknown>): void {
  change = changed.catch(reportError);
}

/** Resolves when the latest change of language has ended, at once if there is none. */
export const whenLanguageChanged = (): Promise<unknown> => change;

/** Loads the texts of a language when the app starts. If any texts are loaded already, only sets the language. */
export async function loadStartTexts(code: string): Promise<string> {
  i18n.lang = code || "vi";
  if (Object.keys(i18n.i18nData ?? {}).length > 0) return code;
  const carried = document.getElementById(`texts-${i18n.lang}`)?.textContent;
  if (!carried) return loadLanguage(code);
  useTable(JSON.parse(carried));
  embeddedTexts = i18n.i18nData;
  return code;
}

/** The few texts that index.html contains, for messages before all others are loaded. */
let embeddedTexts: Table | undefined;
let restLoading: Promise<void> | undefined;

/** Loads the texts that index.html doesn't contain, and rejects if that fails. The code of features waits for them. */
export async function loadRemainingTexts(): Promise<void> {
  const isWhole = () => !embeddedTexts || i18n.i18nData !== embeddedTexts;
  if (isWhole()) return;
  restLoading ??= loadJson<Table>(textFilePath("translation"))
    .then((table) => {
      if (!isWhole()) i18n.i18nData = table;
    })
    .finally(() => {
      restLoading = undefined;
    });
  await restLoading;
}

/** Loads the texts of another language. The old ones stay until then. If that fails, the app goes back to Vietnamese. */
export async function loadLanguage(code: string): Promise<string> {
  i18n.lang = code || "vi";
  const asked = i18n.lang;
  const table = await readTable();
  // The customer may have chosen another language meanwhile, whose texts must stay
  if (i18n.lang !== asked) return code;
  if (table) useTable(table);
  else if (asked !== "vi") await loadStartTexts("vi");
  return code;
}

function useTable(table: Table): void {
  i18n.i18nData = table;
  fireWindowEvent("event.i18n.LOAD_TRANSLATION_SUCCESS");
}

async function readTable(): Promise<Table | undefined> {
  try {
    return await loadJson<Table>(textFilePath("translation"));
  } catch (error) {
    const step = error instanceof SyntaxError ? "eval" : "parse";
    console.error(`i18n error :: ${step} file ${textFilePath("translation")} bi loi, hay xem lai file nay!`);
  }
}
