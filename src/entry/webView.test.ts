/*
 * Loads the script that checks the web view into a fresh iframe and reads the text of the `main`
 * element there. An empty string means that the customer is told nothing.
 */
import { expect, test } from "vitest";

/** Runs the check of the web view in a page of its own, which lacks a function. */
async function openWithout(lacking?: "structuredClone" | "reportError", then?: (page: Window) => void): Promise<string> {
  // An iframe has its own globals, so deleting one of them doesn't affect the page that runs the
  // tests.
  const frame = document.body.appendChild(document.createElement("iframe"));
  const page = frame.contentWindow as Window;
  const { document: inside } = page;
  if (lacking) Reflect.deleteProperty(page, lacking);
  const script = inside.createElement("script");
  script.src = new URL("/app/webView.js", location.href).href;
  // The handlers are attached before the script is appended, since appending it starts the load.
  const hasRun = new Promise((resolve, reject) => Object.assign(script, { onload: resolve, onerror: reject }));
  inside.body.append(script);
  await hasRun;
  then?.(page);
  const shown = inside.querySelector("main")?.textContent ?? "";
  frame.remove();
  return shown;
}

test("the customer is told in both languages if the web view is too old", async () => {
  expect(await openWithout()).toBe("");
  expect(await openWithout("structuredClone")).toMatch(/Điện thoại cần được cập nhật.*Your phone needs an update/);
  expect(await openWithout("reportError")).toContain("cần được cập nhật");
});

test("if the app can't start, the page comes to the front and tells the customer", async () => {
  const asked: string[] = [];
  const shown = await openWithout(undefined, (page) => {
    page.NativeDoor = { postMessage: (text) => asked.push(JSON.parse(text).action) };
    page.sayItCannotStart?.();
    page.PageDoor?.receive('{"action": "ExecJSHandler"}');
  });
  expect(shown).toMatch(/Ứng dụng chưa mở được.*The app can't start/);
  // The order counts: native hears that the page is ready and hides the splash screen before the
  // page asks to come to the front.
  expect(asked).toEqual(["wlCommonInitSuccess", "hideSplash", "switchToHybrid", "switchToHybrid"]);
});
