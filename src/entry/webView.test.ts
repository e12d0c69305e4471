import { expect, test } from "vitest";

/** Runs the check of the web view in a page of its own, which lacks a function. */
async function openWithout(lacking?: "structuredClone" | "reportError"): Promise<string> {
  const frame = document.body.appendChild(document.createElement("iframe"));
  const page = frame.contentWindow as Window;
  const { document: inside } = page;
  if (lacking) Reflect.deleteProperty(page, lacking);
  const script = inside.createElement("script");
  script.src = new URL("/app/webView.js", location.href).href;
  const hasRun = new Promise((resolve, reject) => Object.assign(script, { onload: resolve, onerror: reject }));
  inside.body.append(script);
  await hasRun;
  const shown = inside.querySelector("main")?.textContent ?? "";
  frame.remove();
  return shown;
}

test("a web view that lacks what the app needs says so, in both languages; any other says nothing", async () => {
  expect(await openWithout()).toBe("");
  expect(await openWithout("structuredClone")).toMatch(/Điện thoại cần được cập nhật.*Your phone needs an update/);
  expect(await openWithout("reportError")).toContain("cần được cập nhật");
});
