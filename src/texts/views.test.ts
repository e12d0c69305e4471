/*
 * Checks the real views and sources of the app for missing, differing or duplicate translations.
 * Views are fetched and parsed into documents of their own, and sources are read as plain strings.
 * Some tests run `translateElements` on the parsed pages and look at what is left or changed;
 * others only search for patterns. `i18n` is shared, so each test that translates sets the
 * language and the table first.
 */
import { expect, test } from "vitest";
import english from "./en/index.ts";
import { translateElements } from "./pageTexts.ts";
import { i18n } from "./texts.ts";
import vietnamese from "./vi/index.ts";

/**
 * Finds words by their accented letters: "Thanh toán" matches through "á". Vietnamese written
 * without any accent, such as "Xem", isn't noticed.
 */
const VIETNAMESE = /[À-ỹđ]/i;
const SPOKEN = ["aria-label", "placeholder", "alt", "title", "data-title"];

/** Returns the Vietnamese texts that are left on a page in English. Names of places are the same in every language. */
function leftIn(page: Document): string[] {
  // Changes the page it is given. The root element is spared because it may itself be marked as
  // Vietnamese, and removing it would take the body away before its text is read.
  for (const long of page.querySelectorAll('script, [lang="vi"]:not(html)')) long.remove();
  const attributes = SPOKEN.flatMap((name) =>
    Array.from(page.querySelectorAll(`[${name}]`), (el) => el.getAttribute(name) ?? ""),
  );
  // Splitting by lines makes a failure show the single line that is left, not the text of the
  // whole page.
  const texts = page.body.textContent.split("\n");
  return [...texts, ...attributes].map((words) => words.trim()).filter((words) => VIETNAMESE.test(words));
}

/**
 * Fetches and parses anew at each call, so a page that one test has translated or cut never
 * reaches another. The four pages named here are added to those in views.json.
 */
async function readViews(): Promise<[file: string, page: Document][]> {
  const read = async (file: string) => (await fetch(`/app/${file}`)).text();
  const views: Record<string, string> = JSON.parse(await read("views.json"));
  for (const file of ["index.html", "header.html", "headerSearch.html", "footer.html"]) views[file] = await read(file);
  // The parser builds a full document even from a fragment, so `page.body` exists for every view.
  return Object.entries(views).map(([file, html]) => [file, new DOMParser().parseFromString(html, "text/html")]);
}

test("every view is translated into English", async () => {
  i18n.lang = "en";
  i18n.i18nData = english;
  const left = (await readViews()).map(([file, page]) => {
    // `translateElements` searches inside its roots and not the roots themselves. An outermost
    // element with Vietnamese of its own is therefore reported as left.
    translateElements(page.body.children);
    return [file, leftIn(page)] as const;
  });
  expect(
    left.filter(([, words]) => words.length > 0),
    "no English: css2/styles.css says how to write it",
  ).toEqual([]);
});

test("the page has the same Vietnamese texts as the table, so that a start doesn't change it", async () => {
  const html = await (await fetch("/app/index.html")).text();
  const page = new DOMParser().parseFromString(html, "text/html");
  i18n.lang = "vi";
  i18n.i18nData = vietnamese;
  // The copies must be made before translating, which changes the elements in place. They are
  // deep, so that `isEqualNode` can compare content as well as attributes.
  const written = Array.from(page.querySelectorAll("[data-translation]"), (element) => element.cloneNode(true) as Element);
  translateElements(page.body);
  // Pairs elements by position. One without a counterpart in `written` counts as changed.
  const changed = [...page.querySelectorAll("[data-translation]")].filter((element, i) => !written[i]?.isEqualNode(element));
  expect(changed.map((element) => element.outerHTML)).toEqual([]);
});

/**
 * Vite puts the sources in as strings, so they can be searched without being run. Tests are left
 * out, or their sample texts would count as the app's own.
 */
const code = import.meta.glob<string>(["../**/*.ts", "!../**/*.test.ts"], { query: "?raw", import: "default", eager: true });

test("the app can be served at any path: no view and no code names a picture from the root", async () => {
  const inViews = (await readViews()).flatMap(([file, page]) =>
    Array.from(page.querySelectorAll('body :is([src^="/"], [href^="/"])'), (element) => `${file}: ${element.outerHTML}`),
  );
  // Looks for "/ic/" or "/images/" right after a double quote or a backtick. A relative path such
  // as "ic/ic_ask.svg" passes.
  const inCode = Object.keys(code).filter((file) => /["`]\/(ic|images)\//.test(code[file] ?? ""));
  expect([...inViews, ...inCode]).toEqual([]);
});

interface OwnText {
  vi: string;
  en: string;
}

/**
 * Finds only calls of `say` with two literals in double quotes; templates and variables are passed
 * over. `JSON.parse` turns each literal, with its quotes and escapes, into the string it stands
 * for.
 */
function saidIn(file: string): OwnText[] {
  const text = /("(?:[^"\\]|\\.)*")/.source;
  const calls = file.matchAll(new RegExp(`\\bsay\\(\\s*${text},\\s*${text},?\\s*\\)`, "g"));
  return Array.from(calls, ([, vi = "", en = ""]) => ({ vi: JSON.parse(vi), en: JSON.parse(en) }));
}

/**
 * Needs pages that haven't been translated, because it takes the visible words as the Vietnamese.
 * As in `translateByDataEn`, a `data-title` takes precedence over the content.
 */
function writtenIn(page: Document): OwnText[] {
  const texts = Array.from(page.querySelectorAll<HTMLElement>("[data-en]"), ({ dataset, textContent }) => ({
    vi: dataset.title ?? textContent ?? "",
    en: dataset.en ?? "",
  }));
  const attributes = SPOKEN.flatMap((name) =>
    Array.from(page.querySelectorAll(`[data-en-${name}]`), (element) => ({
      vi: element.getAttribute(name) ?? "",
      en: element.getAttribute(`data-en-${name}`) ?? "",
    })),
  );
  return [...texts, ...attributes];
}

test("a text that has a key uses the key, and any other text has one English translation", async () => {
  const own = [...Object.values(code).flatMap(saidIn), ...(await readViews()).flatMap(([, page]) => writtenIn(page))];
  // Guards the checks below, which would pass on an empty list if the search or the views yielded
  // nothing.
  expect(own.length).toBeGreaterThan(400);

  // Joins both languages, so a text counts as having a key only if its English is the same too.
  const both = ({ vi, en }: OwnText) => `${vi} | ${en}`;
  // Keys that begin with "wl" are messages of the platform
  const keys = Object.entries(vietnamese).filter(([key]) => !key.startsWith("wl."));
  const keyOf = new Map(keys.map(([key, vi]) => [both({ vi, en: english[key as keyof typeof english] }), key]));
  const saidByKeys = own.map(both).filter((text) => keyOf.has(text));
  const withKeys = saidByKeys.map((text) => `${text}: ${keyOf.get(text)}`);
  expect(withKeys, "use the key: getText(…) in code, data-translation in a view").toEqual([]);

  // The last English for a Vietnamese text wins in the map. If "Thẻ" comes first with "Cards" and
  // later with "Card", the map holds "Card" and the first pair is reported.
  const englishOf = new Map(own.map(({ vi, en }) => [vi, en]));
  const otherwise = own.filter(({ vi, en }) => englishOf.get(vi) !== en);
  expect(otherwise, "the same Vietnamese has another English elsewhere").toEqual([]);
});
