/*
 * Takes the chosen measurements one by one, in a new browser for each but on one shared server,
 * and collects their rows in one table. An entry of `MEASURES` compares numbers with their
 * targets. The functions further down get such numbers from an app opened with `openApp`, where
 * evaluated text calls `watched`, so arguments travel as JSON. They repeat timings in several
 * rounds and keep the medians.
 */
import { type Browser, chromium } from "playwright-core";
import { openApp } from "./app.ts";
import { type AppServer, serveApp } from "./server.ts";
import { ALL_SERVICES, LONG_LISTS, MEASURED_SERVICES } from "./services.ts";
import { median, SLOWDOWN } from "./slowPage.ts";
import { measureDownload, measureStart } from "./start.ts";

type Rows = Record<string, { measured: string; "at most"?: number; reached?: "yes" | "NO" }>;

/**
 * A key is the name to give on the command line and the one looked up in `FLAGS`. The order here
 * is the order of measuring.
 */
const MEASURES: Record<string, (browser: Browser, server: AppServer) => Promise<Rows>> = {
  async start(browser, server) {
    const { app, empty } = await measureStart(browser, server);
    const { start, ahead } = await measureDownload(browser, server);
    return {
      "start, beside an empty page": makeRow(app / empty, 1.3, `times (${formatMs(app)} and ${formatMs(empty)})`),
      "download before the first screen": makeRow(start / 1000, 50, "kB"),
      "download after it, while idle": { measured: `${(ahead / 1000).toFixed(1)} kB` },
    };
  },

  async pages(browser, server) {
    const { openings, change } = await measurePages(browser, server);
    // `openApp` hands the page the values of this same record, so time `i` belongs to key `i`.
    const each = Object.keys(MEASURED_SERVICES).map((name, i) => [
      `  ${name}`,
      { measured: formatMs(openings[i] ?? Number.NaN) },
    ]);
    return {
      "page change, view already loaded": makeRow(change, 10, "ms"),
      "first opening of a service": makeRow(median(openings), 60, "ms"),
      "the slowest of these": makeRow(Math.max(...openings), 100, "ms"),
      ...Object.fromEntries(each),
    };
  },

  async answers(browser, server) {
    const { app, close } = await openApp(browser, server);
    const services = JSON.stringify(Object.values(ALL_SERVICES));
    const counts = await app.evaluate<number[]>(`watched.answersInRow(${services})`);
    await close();
    const most = Math.max(...counts);
    // Services that share the highest count are all named. Two requests sent together count as one
    // answer in a row, but a request sent after the first answer makes it two.
    const where = Object.keys(ALL_SERVICES).filter((_, i) => counts[i] === most);
    return { "answers of the bank in a row before a page": makeRow(most, 3, `(${where.join(", ")})`) };
  },

  async lists(browser, server) {
    const rows: Rows = {};
    for (const name of Object.keys(LONG_LISTS)) {
      const { opening, frame } = await measureList(browser, server, name);
      rows[`opening ${LIST_LENGTH} ${name}`] = makeRow(opening, 100, "ms");
      rows[`a slow frame while ${name} scroll`] = makeRow(frame, 33, "ms");
    }
    return rows;
  },

  async growth(browser, server) {
    const { heap, nodes } = await measureGrowth(browser, server);
    return { "heap after 1,000 openings": makeRow(heap, 5, "% more"), "document nodes after them": makeRow(nodes, 5, "% more") };
  },
};

/** The browser's flags for a measurement. For "growth" the compiler is off, as most of the heap's growth would be compiled code. */
const FLAGS: Record<string, string[]> = { growth: ["--js-flags=--jitless"] };

/**
 * Measures the app as it ships and prints the results beside their targets. A missed target isn't an error. `chosen` names the measurements
 * in `MEASURES` to take. By default all are taken.
 */
export async function bench(executablePath?: string, chosen: string[] = []): Promise<void> {
  console.log("Building the app ...");
  const server = await serveApp();
  console.log(
    `Measuring it in Chromium, the processor slowed ${SLOWDOWN} times, less what other work on the machine adds. This takes some minutes ...`,
  );
  const found: Rows = {};
  try {
    for (const [name, measure] of Object.entries(MEASURES)) {
      if (chosen.length > 0 && !chosen.includes(name)) continue;
      // Flags take effect only at launch, so they can't be changed in a browser that already runs.
      const browser = await chromium.launch({ executablePath, args: FLAGS[name] });
      try {
        Object.assign(found, await measure(browser, server));
      } finally {
        await browser.close();
      }
    }
    // A measurement that throws skips the table, yet its browser and then the server are still
    // closed.
    console.table(found);
  } finally {
    await server.close();
  }
}

/**
 * Only the shown number is rounded: 10.04 against a target of 10 shows as 10 but isn't reached.
 * NaN, from a missing time, isn't reached either.
 */
const makeRow = (measured: number, target: number, unit: string): Rows[string] => ({
  measured: `${Number(measured.toPrecision(3))} ${unit}`,
  "at most": target,
  reached: measured <= target ? "yes" : "NO",
});

const formatMs = (time: number) => `${time.toFixed(0)} ms`;

/** Measures the first opening of each service, in their order, and a change between loaded pages, all in milliseconds. */
async function measurePages(browser: Browser, server: AppServer): Promise<{ openings: number[]; change: number }> {
  const rounds: number[][] = [];
  const changes: number[] = [];
  // A service opens for the first time only once in a page, so each round starts the app anew.
  for (let round = 0; round < 3; round++) {
    const { app, close } = await openApp(browser, server);
    rounds.push(await app.evaluate<number[]>("watched.firstOpenings()"));
    // This must come after `firstOpenings`, as `changePages` leaves native giving the same answer
    // to each call.
    changes.push(...(await app.evaluate<number[]>("watched.changePages(100)")));
    await close();
  }
  // Takes the median of each service over the rounds, so 50, 90 and 55 ms give 55, and one
  // disturbed round doesn't count.
  const openings = rounds[0]?.map((_, service) => median(rounds.map((times) => times[service] ?? Number.NaN))) ?? [];
  return { openings, change: median(changes) };
}

/**
 * The phone and the page must get the same number: `openList` waits until that many rows exist, so
 * shorter lists would hold it up forever.
 */
const LIST_LENGTH = 500;

async function measureList(browser: Browser, server: AppServer, name: string): Promise<{ opening: number; frame: number }> {
  const rounds: { opening: number; frame: number }[] = [];
  for (let round = 0; round < 3; round++) {
    const { app, makeListsLong, close } = await openApp(browser, server);
    // This changes only later answers of the bank, so it must come before the list is opened.
    await makeListsLong(LIST_LENGTH);
    rounds.push(await app.evaluate(`watched.openList(${JSON.stringify(LONG_LISTS[name])}, ${LIST_LENGTH})`));
    await close();
  }
  // The two medians are taken separately and may come from different rounds.
  return { opening: median(rounds.map(({ opening }) => opening)), frame: median(rounds.map(({ frame }) => frame)) };
}

/** Measures how much the heap and the document have grown after many openings, in percent. */
async function measureGrowth(browser: Browser, server: AppServer): Promise<{ heap: number; nodes: number }> {
  const { app, session, signOutAndIn, close } = await openApp(browser, server);
  await session.send("Performance.enable");
  const measure = async () => {
    // By then the bank's last answers have come and all timers have run
    await app.waitForTimeout(3000);
    // Without this, objects that are no longer in use would count as growth.
    await session.send("HeapProfiler.collectGarbage");
    const { metrics } = await session.send("Performance.getMetrics");
    const value = (name: string) => metrics.find((metric) => metric.name === name)?.value ?? Number.NaN;
    return { heap: value("JSHeapUsedSize"), nodes: value("Nodes") };
  };
  // Opens everything twice before the first measurement, so that what stays loaded after a first
  // opening isn't taken for growth.
  await app.evaluate("watched.openServices(2)");
  const before = await measure();
  for (let day = 0; day < 10; day++) {
    await signOutAndIn();
    // With 14 services this is 100 / 14, rounded to 7 rounds: 98 openings between sign-ins and 980
    // in all.
    await app.evaluate(`watched.openServices(${Math.round(100 / Object.keys(MEASURED_SERVICES).length)})`);
  }
  const after = await measure();
  await close();
  return { heap: (after.heap / before.heap - 1) * 100, nodes: (after.nodes / before.nodes - 1) * 100 };
}
