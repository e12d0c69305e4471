import type { Browser, CDPSession, Page } from "playwright-core";

/** How many times slower than this machine a cheap phone is. */
export const SLOWDOWN = 4;

/** Opens a page with an empty cache, a small screen and a slow processor. */
export async function openSlowPage(browser: Browser, address: string): Promise<{ page: Page; session: CDPSession }> {
  const context = await browser.newContext({ viewport: { width: 360, height: 640 } });
  const page = await context.newPage();
  // Only an open page can be slowed down. The app then loads in the same process
  await page.goto(`${address}blank`);
  const session = await context.newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });
  return { page, session };
}

export function median(values: number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}
