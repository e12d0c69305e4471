import { type Browser, chromium } from "playwright-core";
import { openApp } from "./app.ts";
import { type AppServer, serveApp } from "./server.ts";
import { median, SLOWED } from "./slowPage.ts";
import { measureDownload, measureStart } from "./start.ts";

/** Measures the app as it ships, and prints what was found beside what it should be. Nothing fails here. */
export async function bench(executablePath?: string): Promise<void> {
  console.log("Building the app ...");
  const server = await serveApp();
  const browser = await chromium.launch({ executablePath });
  // Most of the heap's growth is machine code, which levels off: a second run without the compiler shows what the app leaves behind
  const withoutCompiler = await chromium.launch({ executablePath, args: ["--js-flags=--jitless"] });
  console.log(`Measuring it in Chromium, the processor slowed ${SLOWED} times. This takes some minutes ...`);
  try {
    const start = await measureStart(browser, server);
    const size = await measureDownload(browser, server);
    const { openings, change } = await measurePages(browser, server);
    const { heap, nodes } = await measureGrowth(browser, server);
    const { heap: ownHeap } = await measureGrowth(withoutCompiler, server);
    console.table({
      "start, beside an empty page": row(start.app / start.empty, 2, `times (${ms(start.app)} and ${ms(start.empty)})`),
      "download before the first screen": row(size.start / 1000, 120, "kB"),
      "download after it, while idle": { measured: `${(size.ahead / 1000).toFixed(1)} kB` },
      "page change, view already loaded": row(change, 10, "ms"),
      "first opening of a service": row(median(openings), 50, `ms (each: ${openings.map((one) => one.toFixed(0)).join(" ")})`),
      "heap after 1,000 openings": row(heap, 5, "% more"),
      "the same without compiled code": { measured: `${ownHeap.toFixed(1)} % more` },
      "document nodes after them": row(nodes, 5, "% more"),
    });
  } finally {
    await browser.close();
    await withoutCompiler.close();
    await server.close();
  }
}

const row = (measured: number, target: number, unit: string) => ({
  measured: `${measured.toFixed(1)} ${unit}`,
  "at most": target,
  reached: measured <= target ? "yes" : "NO",
});

const ms = (time: number) => `${time.toFixed(0)} ms`;

/** The openings are those of the ten services, in their order. */
async function measurePages(browser: Browser, server: AppServer): Promise<{ openings: number[]; change: number }> {
  const rounds: number[][] = [];
  const changes: number[] = [];
  for (let round = 0; round < 3; round++) {
    const { app, close } = await openApp(browser, server);
    rounds.push(await app.evaluate<number[]>("watched.firstOpenings()"));
    changes.push(...(await app.evaluate<number[]>("watched.changePages(100)")));
    await close();
  }
  const openings = rounds[0]?.map((_, service) => median(rounds.map((times) => times[service] ?? Number.NaN))) ?? [];
  return { openings, change: median(changes) };
}

/** In percent. */
async function measureGrowth(browser: Browser, server: AppServer): Promise<{ heap: number; nodes: number }> {
  const { app, session, signOutAndIn, close } = await openApp(browser, server);
  await session.send("Performance.enable");
  const measure = async () => {
    // The last answers of the bank, and whatever still has a timer
    await app.waitForTimeout(3000);
    await session.send("HeapProfiler.collectGarbage");
    const { metrics } = await session.send("Performance.getMetrics");
    const value = (name: string) => metrics.find((metric) => metric.name === name)?.value ?? Number.NaN;
    return { heap: value("JSHeapUsedSize"), nodes: value("Nodes") };
  };
  await app.evaluate("watched.openServices(20)");
  const before = await measure();
  for (let day = 0; day < 10; day++) {
    await signOutAndIn();
    await app.evaluate("watched.openServices(98)");
  }
  const after = await measure();
  await close();
  return { heap: (after.heap / before.heap - 1) * 100, nodes: (after.nodes / before.nodes - 1) * 100 };
}
