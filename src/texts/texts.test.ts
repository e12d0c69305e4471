/*
 * Drives the real text functions against a mocked `fetch` and a fake phone, and checks which
 * table, language and events result. The tests share the one `i18n` object, the `files` map and
 * the window listeners, so the reset before each test keeps them independent. Loading is watched
 * from both ends: `fetched` counts requests, and `heard` records the events that loading raises.
 * The last two tests set `i18n` by hand and check what `translateElements` writes into elements.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { translateElements } from "./pageTexts.ts";
import * as texts from "./texts.ts";

const { i18n, findText, loadStartTexts } = texts;

/**
 * Each table holds its own language under "wl.lang", so `findText("wl.lang")` tells which table is
 * in use, whatever `i18n.lang` says. The empty "wl.details" tells an empty text from a missing
 * one.
 */
const table = (language: string) => ({ "wl.lang": language, "wl.details": "" });

/** The tables that the app can load. Each is answered when the test says so. */
const files: Record<string, () => Promise<Response>> = {};
/**
 * The language is the second part of the path: "i18n/en/translation" gives "en". A language
 * without an entry in `files`, such as "vi-VN", gets a 404.
 */
const fetched = vi.spyOn(window, "fetch").mockImplementation(async (path) => {
  const language = String(path).split("/")[1] ?? "";
  return files[language]?.() ?? new Response("", { status: 404 });
});
/**
 * Keeps the language that is set at the moment of the event, so a wrong order of setting and
 * firing would show.
 */
const heard = vi.fn();
for (const event of ["READY", "LOAD_TRANSLATION_SUCCESS"])
  window.addEventListener(`event.i18n.${event}`, () => heard(event, i18n.lang));

// One test replaces `files.en`, so both answers are put back. `resetTexts` leaves an empty table,
// without which `loadStartTexts` would find texts already there and fetch nothing. `mockClear`
// forgets the calls but keeps the mocked `fetch`.
beforeEach(() => {
  for (const language of ["vi", "en"]) files[language] = async () => Response.json(table(language));
  texts.resetTexts();
  heard.mockClear();
  fetched.mockClear();
});

// An undefined table counts as an empty one, and the empty code loads "vi". "constructor" gets the
// fallback because `findText` accepts own keys only, not those that every object inherits.
test("a text is found by its key, and the fallback is for a missing key only", async () => {
  i18n.i18nData = undefined;
  expect(findText("wl.lang", "later")).toBe("later");
  await loadStartTexts("");
  expect(["wl.lang", "wl.details", "none", "constructor"].map((key) => findText(key, "fallback"))).toEqual([
    "vi",
    "",
    "fallback",
    "fallback",
  ]);
  expect(findText("none")).toBeUndefined();
});

// An answer is accepted if it contains "vi" or "vi" contains it. So "vi-VN" passes unchanged, and
// so does "", which every string contains. "en" and null fail the check, and these two cases give
// the two READY events.
test("the app always starts in Vietnamese, whatever the phone is set to", async () => {
  const native = fakeNative("IPHONE");
  for (const [answer, language] of [
    ["en", "vi"],
    [null, "vi"],
    ["", ""],
    ["vi-VN", "vi-VN"],
  ]) {
    // The promise is kept and awaited only after the answer. Awaiting it here would hold up the
    // test before `native.answer` is reached.
    const asked = texts.askNativeForLanguage();
    native.answer("currentLanguage", answer);
    expect(await asked).toBe(language);
  }
  expect(heard.mock.calls).toEqual([
    ["READY", "vi"],
    ["READY", "vi"],
  ]);

  vi.spyOn(console, "error").mockImplementationOnce(() => {});
  // No table exists for "vi-VN", so `readTable` logs one error and `loadLanguage` falls back to
  // "vi". The returned code is still the one asked for, while `i18n.lang` has changed.
  expect(await loadStartTexts("vi-VN")).toBe("vi-VN");
  expect([i18n.lang, findText("wl.lang")]).toEqual(["vi", "vi"]);
});

// The second call changes only `i18n.lang`: the table is still the Vietnamese one, after one
// request and one event.
test("at the start, texts that are loaded already stay", async () => {
  await loadStartTexts("vi");
  await loadStartTexts("en");
  expect([i18n.lang, findText("wl.lang"), fetched.mock.calls.length, heard.mock.calls.length]).toEqual(["en", "vi", 1, 1]);
});

test("if two languages are chosen quickly, the later one stays", async () => {
  let arrive = (_: Response) => {};
  // Holds the English answer back until the test calls `arrive`, so that the Vietnamese table is
  // in place first.
  files.en = () => new Promise((done) => (arrive = done));
  const english = loadStartTexts("en");
  await loadStartTexts("vi");
  // The late table finds `i18n.lang` at "vi" instead of "en", so `loadLanguage` drops it without a
  // second event.
  arrive(Response.json(table("en")));
  await english;
  expect([i18n.lang, findText("wl.lang"), heard.mock.calls.length]).toEqual(["vi", "vi", 1]);
});

test("elements get their texts, and keep their own if there is none", () => {
  // Each text tests one rule: `onclick` is removed but `fn-click` stays, an empty text changes
  // nothing, and "in" contains itself.
  i18n.i18nData = {
    label: "Mã <b onclick='x()'>thẻ</b>",
    empty: "",
    back: "<a fn-click='UIHeader.backPage'>Về</a>",
    in: "[{{label}} {{ in }}]",
  };
  const page = document.createElement("div");
  page.innerHTML = `
    <p data-translation="label" data-translation-options="{'suffix': ':'}">own</p>
    <p data-translation="empty">own</p>
    <p data-translation="label" data-translation-options="{broken">own</p>
    <p data-translation="back">own</p>
    <input placeholder="own" data-translation="{'placeholder': 'none', 'data-title': 'back'}">
    <p data-translation="auto">{{none}} {{in}} {{open</p>`;
  // The options "{broken" can't be parsed. `translateElements` logs that error and goes on with
  // the next element, so one call is silenced here.
  vi.spyOn(console, "error").mockImplementationOnce(() => {});
  translateElements(page);
  const shown = Array.from(page.querySelectorAll("p"), (element) => element.innerHTML);
  expect(shown.slice(0, 4)).toEqual(["Mã <b>thẻ</b>:", "own", "own", '<a fn-click="UIHeader.backPage">Về</a>']);
  // A key without a text is replaced by its name, and "{{open" stays because it is never closed.
  // "in" is expanded at depths 0 to 4. At depth 5 each key is left as its name, so the innermost
  // part is "[label in]".
  expect(shown[4]).toMatch(/^none \[Mã <b>thẻ<\/b> \[.* in.*\] \{\{open$/);
  const input = page.querySelector("input");
  // "none" has no text, so the placeholder stays. Attributes get the text as it is, without
  // passing through `toSafeHtml`.
  expect([input?.placeholder, input?.dataset.title]).toEqual(["own", i18n.i18nData.back]);
});

// The first pass, in Vietnamese, stores the original words in `data-vi` and `data-vi-placeholder`.
// The way back from English depends on them, since the visible words have been overwritten by
// then.
test("texts in data-en change with the language in both directions", () => {
  const page = document.createElement("div");
  page.innerHTML = `<b data-en="Payments">Thanh toán</b><header data-title="Thẻ" data-en="Cards"></header>
    <input placeholder="Mã" data-en-placeholder="Code" aria-label="Mã thẻ" data-en-aria-label="Card code">`;
  const words = () => {
    translateElements(page);
    const [text, header, field] = page.children;
    return [text?.textContent, header?.getAttribute("data-title"), (field as HTMLInputElement).placeholder, field?.ariaLabel];
  };
  const vietnamese = ["Thanh toán", "Thẻ", "Mã", "Mã thẻ"];
  expect(words()).toEqual(vietnamese);
  i18n.lang = "en";
  expect(words()).toEqual(["Payments", "Cards", "Code", "Card code"]);
  i18n.lang = "vi";
  expect(words()).toEqual(vietnamese);
});
