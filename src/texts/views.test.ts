import { expect, test } from "vitest";
import english from "./en/index.ts";
import { i18n, replaceElementsText } from "./texts.ts";
import vietnamese from "./vi/index.ts";

const VIETNAMESE = /[À-ỹđ]/i;
const SPOKEN = ["aria-label", "placeholder", "alt", "title", "data-title"];

/** The Vietnamese that a page still says. Names of places are the same in every language. */
function leftIn(page: Document): string[] {
  for (const long of page.querySelectorAll('script, [lang="vi"]:not(html)')) long.remove();
  const attributes = SPOKEN.flatMap((name) =>
    Array.from(page.querySelectorAll(`[${name}]`), (el) => el.getAttribute(name) ?? ""),
  );
  const texts = page.body.textContent.split("\n");
  return [...texts, ...attributes].map((words) => words.trim()).filter((words) => VIETNAMESE.test(words));
}

test("every view speaks English too", async () => {
  const read = async (file: string) => (await fetch(`/app/${file}`)).text();
  const views: Record<string, string> = JSON.parse(await read("views.json"));
  for (const file of ["index.html", "header.html", "headerSearch.html", "footer.html"]) views[file] = await read(file);
  i18n.lang = "en";
  i18n.i18nData = english;
  const left = Object.entries(views).map(([file, html]) => {
    const page = new DOMParser().parseFromString(html, "text/html");
    replaceElementsText(page.body.children);
    return [file, leftIn(page)] as const;
  });
  expect(left.filter(([, words]) => words.length > 0)).toEqual([]);
});

test("the page is written as the Vietnamese texts have it: a start leaves it as it is", async () => {
  const html = await (await fetch("/app/index.html")).text();
  const page = new DOMParser().parseFromString(html, "text/html");
  i18n.lang = "vi";
  i18n.i18nData = vietnamese;
  const written = Array.from(page.querySelectorAll("[data-translation]"), (element) => element.cloneNode(true) as Element);
  replaceElementsText(page.body);
  const changed = [...page.querySelectorAll("[data-translation]")].filter((element, i) => !written[i]?.isEqualNode(element));
  expect(changed.map((element) => element.outerHTML)).toEqual([]);
});
