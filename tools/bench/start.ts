import type { Browser } from "playwright-core";
import type { AppServer } from "./server.ts";
import { median, openSlowPage } from "./slowPage.ts";

/** How long the app and an empty page take to come up: by turns, so that both meet the same load of the machine. */
export async function measureStart(browser: Browser, { address }: AppServer): Promise<{ app: number; empty: number }> {
  const app: number[] = [];
  const empty: number[] = [];
  for (let round = 0; round < 10; round++) {
    app.push(await timeOf(browser, address, "app/index.html"));
    empty.push(await timeOf(browser, address, "app/empty.html"));
  }
  return { app: median(app), empty: median(empty) };
}

/** The compressed size of all that a start fetches, also of what comes when the app is up already. */
export async function measureDownload(browser: Browser, server: AppServer): Promise<number> {
  await server.sizeOfServed();
  await timeOf(browser, server.address, "app/index.html", 3000);
  return server.sizeOfServed();
}

async function timeOf(browser: Browser, address: string, path: string, stay = 0): Promise<number> {
  const { page } = await openSlowPage(browser, address);
  await page.addInitScript(answerAtOnce);
  await page.goto(address + path);
  const time = await page.waitForFunction(() => (window as { cameUp?: number }).cameUp);
  await page.waitForTimeout(stay);
  const ms = await time.jsonValue();
  await page.context().close();
  return ms ?? Number.NaN;
}

/**
 * Runs in the page, before its own scripts, as a native side that answers at once. The app is up when it says so; a page
 * without it, when it has loaded.
 */
function answerAtOnce(): void {
  const page = window as typeof window & { cameUp?: number };
  const answers: Record<string, unknown> = {
    start: { device: { platform: "Android", version: "14", model: "Android" }, environment: "ANDROID", appVersion: "1.0" },
    currentLanguage: "vi",
  };
  page.NativeDoor = {
    postMessage(text) {
      const { id, action } = JSON.parse(text);
      if (action === "wlCommonInitSuccess") page.cameUp = performance.now();
      queueMicrotask(() => page.PageDoor?.receive(JSON.stringify({ id, ok: true, value: answers[action] })));
    },
  };
  if (location.pathname.endsWith("empty.html")) {
    addEventListener("load", () => {
      page.cameUp = performance.now();
    });
  }
}
