import type { Browser, CDPSession, Page } from "playwright-core";

/** A phone of the lower middle class, beside the machine that this runs on. */
export const SLOWED = 4;

/** A page that has never seen the app, on a small screen and a slow processor. */
export async function openSlowPage(browser: Browser, address: string): Promise<{ page: Page; session: CDPSession }> {
  const context = await browser.newContext({ viewport: { width: 360, height: 640 } });
  const page = await context.newPage();
  // Only a page that is there can be slowed; the app's own pages then come up in the same process
  await page.goto(`${address}blank`);
  const session = await context.newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWED });
  return { page, session };
}

export function median(values: number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}
