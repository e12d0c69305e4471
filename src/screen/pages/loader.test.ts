import { beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { i18n } from "../../texts/texts.ts";
import { loadView, removeAllViews, removeOldViews } from "./loader.ts";

let native: ReturnType<typeof fakeNative>;
let files: Record<string, string>;
let fetched: string[];

beforeEach(() => {
  removeAllViews();
  document.body.innerHTML = "<main><div data-role=page id=homePage></div></main>";
  native = fakeNative();
  fetched = [];
  vi.stubGlobal("fetch", async (path: string) => {
    fetched.push(path);
    return new Response(files[path], { status: path in files ? 200 : 404 });
  });
  vi.spyOn(console, "error").mockImplementation(() => {});
  files = {};
  for (const name of "abcde") files[`view/${name}.html`] = `<div data-role=page id=${name}></div><p class=${name}></p>`;
});

const load = (path: string) => new Promise<unknown>((done) => loadView(path, done));
const inDocument = () => [...document.querySelectorAll("main > *")].map((el) => el.id || `.${el.className}`);

test("a view is added once, translated and without its scripts", async () => {
  i18n.i18nData = { "common.x": "Đồng ý" };
  files["view/a.html"] = `<script>document.title = "ran"</script>
    <div data-role=page id=a><b data-translation=common.x></b>
    <script>document.title = "ran"</script></div>`;
  const results = await Promise.all([load("view/a"), load("view/a")]);
  expect(results).toEqual([[document.querySelector("#a")], undefined]);
  expect(await load("view/a")).toBe("loaded");
  expect(fetched).toEqual(["view/a.html", "view/a.html"]);
  expect(inDocument()).toEqual(["homePage", "a"]);
  expect(document.querySelector("#a b")?.textContent).toBe("Đồng ý");
  expect(document.title).not.toBe("ran");
});

test("only the three newest views stay, and an older one is loaded again when needed", async () => {
  for (const name of "abcde") await load(`view/${name}`);
  removeOldViews();
  expect(inDocument()).toEqual(["homePage", "c", ".c", "d", ".d", "e", ".e"]);
  expect(await load("view/a")).toHaveLength(2);
  removeAllViews();
  expect(inDocument()).toEqual(["homePage"]);
});

test("if a view is missing, the customer is told, the indicator ends, and the next try loads it again", async () => {
  delete files["view/a.html"];
  expect(await load("view/a")).toBeUndefined();
  const said = native.calls.map(({ plugin, action, args }) => `${plugin} ${action} ${args}`);
  expect(said[0]).toBe("LoadingPlugin show ");
  expect(said.slice(1, 4)).toEqual(["AppPlugin countTimeout true", "AppPlugin countTimeout false", "LoadingPlugin hide "]);
  expect(native.lastArgs("show")?.[1]).toContain("Dịch vụ không sẵn sàng");
  files["view/a.html"] = "<div data-role=page id=a></div>";
  expect(await load("view/a")).toHaveLength(1);

  // An error in the caller's callback ends the indicator, too
  const reported = vi.spyOn(window, "reportError").mockImplementation(() => {});
  native.calls.length = 0;
  loadView("view/a", () => JSON.parse("{"));
  await Promise.resolve();
  expect([reported.mock.calls.length, native.calls[0]?.plugin]).toEqual([1, "LoadingPlugin"]);
});
