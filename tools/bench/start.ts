import type { Browser } from "playwright-core";
import type { AppServer } from "./server.ts";
import { median, openSlowPage } from "./slowPage.ts";

/** How long the app and an empty page take to come up: by turns, so that both meet the same load of the machine. */
export async function measureStart(browser: Browser, { address }: AppServer): Promise<{ app: number; empty: number }> {
  const app: number[] = [];
  const empty: number[] = [];
  for (let round = 0; round < 25; round++) {
    app.push(await timeOf(browser, address, "app/index.html"));
    empty.push(await timeOf(browser, address, "app/empty.html"));
  }
  return { app: median(app), empty: median(empty) };
}

/** The compressed size of what a start waits for, and of what the app fetches ahead once it is up: that part grows with it. */
export async function measureDownload(browser: Browser, server: AppServer): Promise<{ start: number; ahead: number }> {
  const fetched = async (stay: number) => {
    await server.sizeOfServed();
    await timeOf(browser, server.address, "app/index.html", stay);
    return server.sizeOfServed();
  };
  const start = await fetched(0);
  return { start, ahead: (await fetched(5000)) - start };
}

async function timeOf(browser: Browser, address: string, path: string, stay = 0): Promise<number> {
  const { page } = await openSlowPage(browser, address);
  await page.addInitScript(answerAtOnce);
  // The page speaks up by itself: asked whether it is up yet, it would have to stop for the question
  const word = page.waitForEvent("console", (message) => message.text().startsWith("up after "));
  await page.goto(address + path, { waitUntil: "commit" });
  const ms = Number((await word).text().split(" ").at(-1));
  await page.waitForTimeout(stay);
  await page.context().close();
  return ms;
}

/**
 * Runs in the page, before its own scripts, as a native side that answers at once. The app is up when it says so; a page
 * without it, when it has loaded.
 */
function answerAtOnce(): void {
  const isUp = () => console.debug(`up after ${performance.now()}`);
  const answers: Record<string, unknown> = {
    start: { device: { platform: "Android", version: "14", model: "Android" }, environment: "ANDROID", appVersion: "1.0" },
    currentLanguage: "vi",
  };
  window.NativeDoor = {
    postMessage(text) {
      const { id, action } = JSON.parse(text);
      if (action === "wlCommonInitSuccess") isUp();
      queueMicrotask(() => window.PageDoor?.receive(JSON.stringify({ id, ok: true, value: answers[action] })));
    },
  };
  if (location.pathname.endsWith("empty.html")) addEventListener("load", isUp);
}
