import { beforeAll, expect, test } from "vitest";
import { lookUp, publish } from "../core/names.ts";
import { parseCall } from "../screen/taps/call.ts";
import texts from "../texts/vi/index.ts";
import { APP, FEATURES, NOT_OFFERED_YET } from "./features.ts";

/** Objects of features that are still to be built, and of older modules that this app doesn't load. */
const ABSENT = `
  Gift linkCoreAccount linkCoreCard PlanPayment transactionBook UIPayElectricDetail`.split(/\s+/);

const leadsNowhere = (path: string) => !lookUp(path) && !ABSENT.includes(path.split(".")[0] ?? "");

beforeAll(async () => {
  for (const { load } of [APP, ...FEATURES, ...NOT_OFFERED_YET]) publish((await load()).names);
});

test("every call and every text that the markup names is there", async () => {
  const read = async (file: string) => (await fetch(`/app/${file}`)).text();
  const pages = await Promise.all(["index.html", "header.html", "footer.html"].map(read));
  const views: Record<string, string> = JSON.parse(await read("views.json"));
  const markup = new DOMParser().parseFromString([...pages, ...Object.values(views)].join("\n"), "text/html");
  const all = (attribute: string) =>
    Array.from(markup.querySelectorAll(`[${attribute}]`), (element) => element.getAttribute(attribute) ?? "");

  const calls = all("fn-click").map((text) => parseCall(text)?.name ?? `no call: ${text}`);
  expect(calls.length).toBeGreaterThan(50);
  expect(calls.filter(leadsNowhere)).toEqual([]);

  const keys = all("data-translation").flatMap((text) =>
    text.startsWith("{") ? Array.from(text.matchAll(/:\s*'([^']*)'/g), ([, key = ""]) => key) : text,
  );
  expect(keys.length).toBeGreaterThan(100);
  expect(keys.filter((key) => !Object.hasOwn(texts, key))).toEqual([]);
});

test("every route, and every call by name in the code, leads to a function", () => {
  const files = import.meta.glob<string>(["../**/*.ts", "!../**/*.test.ts"], { query: "?raw", import: "default", eager: true });
  const paths = Object.entries(files).flatMap(([file, code]) => {
    const isRoutes = /^\.\/(route|screens|catalogue)\.ts$/.test(file);
    const named = isRoutes ? /"([A-Za-z]\w*\.[A-Za-z]+)"/g : /\b(?:requireLogin|callNamed|lookUp\w*)\(\s*"([\w.]+)"/g;
    return Array.from(code.matchAll(named), ([, path = ""]) => path).filter((path) => !Object.hasOwn(texts, path));
  });
  expect(paths.length).toBeGreaterThan(50);
  expect(paths.filter(leadsNowhere)).toEqual([]);
});
