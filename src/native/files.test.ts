import { expect, test, vi } from "vitest";
import { loadHtml, preloadViews } from "./files.ts";

const load = (path: string) => new Promise((done) => loadHtml(path, done, () => done("missing")));

test("preloaded views open at once, all others are loaded one by one", async () => {
  const files: Record<string, string> = { "view/a.html": "fetched" };
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(window, "fetch").mockImplementation(
    async (path) => new Response(files[String(path)], { status: String(path) in files ? 200 : 404 }),
  );
  await preloadViews();
  expect([await load("view/a"), await load("view/b")]).toEqual(["fetched", "missing"]);

  files["views.json"] = JSON.stringify({ "view/a.html": "ahead", "view/b.html": "" });
  await preloadViews();
  expect([await load("view/a"), await load("view/b"), await load("view/c")]).toEqual(["ahead", "", "missing"]);
});
