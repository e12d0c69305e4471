import type { Browser } from "playwright-core";
import type { AppServer } from "./server.ts";
import { median, openSlowPage } from "./slowPage.ts";

/** Measures the milliseconds that the app and an empty page take to start. They take turns, so that other work delays both alike. */
export async function measureStart(browser: Browser, { address }: AppServer): Promise<{ app: number; empty: number }> {
  const app: number[] = [];
  const empty: number[] = [];
  for (let round = 0; round < 25; round++) {
    app.push(await measureStartTime(browser, address, "app/index.html"));
    empty.push(await measureStartTime(browser, address, "app/empty.html"));
  }
  return { app: median(app), empty: median(empty) };
}

/** Measures the compressed size, in bytes, of the files that a start needs, and of those that the app loads while it is idle. */
export async function measureDownload(browser: Browser, server: AppServer): Promise<{ start: number; ahead: number }> {
  const fetched = async (stay: number) => {
    await server.sizeOfServed();
    await measureStartTime(browser, server.address, "app/index.html", stay);
    return server.sizeOfServed();
  };
  const start = await fetched(0);
  return { start, ahead: (await fetched(5000)) - start };
}

async function measureStartTime(browser: Browser, address: string, path: string, stayFor = 0): Promise<number> {
  const { page } = await openSlowPage(browser, address);
  await page.addInitScript(answerCallsAtOnce);
  // The page reports its start by itself, as a question would slow it down
  const startMessage = page.waitForEvent("console", (message) => message.text().startsWith("up after "));
  await page.goto(address + path, { waitUntil: "commit" });
  const ms = Number((await startMessage).text().split(" ").at(-1));
  await page.waitForTimeout(stayFor);
  await page.context().close();
  return ms;
}

/**
 * Runs in the page before its own scripts. Replaces native by one that answers all calls at once. Writes to the console when the app has
 * started, or when a page without the app has loaded.
 */
function answerCallsAtOnce(): void {
  const reportStart = () => console.debug(`up after ${performance.now()}`);
  const answers: Record<string, unknown> = {
    start: { device: { platform: "Android", version: "14", model: "Android" }, environment: "ANDROID", appVersion: "1.0" },
    currentLanguage: "vi",
  };
  window.NativeDoor = {
    postMessage(text) {
      const { id, action } = JSON.parse(text);
      if (action === "wlCommonInitSuccess") reportStart();
      queueMicrotask(() => window.PageDoor?.receive(JSON.stringify({ id, ok: true, value: answers[action] })));
    },
  };
  if (location.pathname.endsWith("empty.html")) addEventListener("load", reportStart);
}
