// Runs in the app's page, and calls it as native does
import { slowness } from "./pace.ts";

/** A call by which native opens a screen: the function's name and its parameters. */
export type ServiceCall = [entry: string, ...params: unknown[]];

/** A service whose first page has a list that may grow long. */
export interface LongList {
  service: ServiceCall;
  /** The selector of its rows. */
  rows: string;
}

/** Records when the app's page shows and how long it waits for the bank. Returns the measurements that can be taken there. */
export function watchPage(services: ServiceCall[]) {
  const { NativeDoor: native, PageDoor: page } = window;
  if (!native || !page) throw new Error("The page has no door to native");
  const { postMessage } = native;
  const { receive } = page;
  let awaitedCall: { action: string; id?: number; resolve: () => void } | undefined;
  /** Resolves with the time when the page could first be seen. */
  let shown: Promise<number> | undefined;
  let bank = makeBankClock();
  native.postMessage = (text) => {
    postMessage(text);
    const { id, action } = JSON.parse(text);
    // Native puts the page in front at once: the next frame is the first that a customer sees
    if (action === "switchToHybrid") shown = nextFrame().then(() => performance.now());
    if (awaitedCall && action === awaitedCall.action) awaitedCall.id = id;
    bank.asked(id, action);
  };
  page.receive = (text) => {
    // Parsing a long answer here, too, would count as the app's work
    const id = Number(/^\{"id":(\d+)/.exec(text)?.[1]);
    bank.answered(id);
    receive(text);
    if (awaitedCall && id === awaitedCall.id) awaitedCall.resolve();
  };

  /** Resolves when native has answered the page's next call of this action. */
  const whenCalled = (action: string) =>
    new Promise<void>((resolve) => {
      awaitedCall = { action, resolve };
    });
  const call = (name: string, ...params: unknown[]) =>
    receive(JSON.stringify({ action: "ExecJSHandler", data: { function: name, params } }));

  /**
   * Opens a service. Returns the milliseconds from native's call to the frame that shows the page, without those that the page
   * waits for the bank.
   */
  async function open([entry, ...params]: ServiceCall): Promise<number> {
    const inFront = whenCalled("switchToHybrid");
    bank = makeBankClock();
    const called = performance.now();
    call(entry, ...params);
    await inFront;
    return ((await shown) ?? Number.NaN) - called - bank.untilPage().ms;
  }

  async function goHome(): Promise<void> {
    const home = whenCalled("open");
    call("loadHome");
    await home;
  }

  return {
    async firstOpenings(): Promise<number[]> {
      const times: number[] = [];
      for (const service of services) {
        const before = slowness();
        const took = await open(service);
        times.push((2 * took) / (before + slowness()));
        // Work of the page after it is on screen mustn't count for the next opening
        await pause(300);
        await goHome();
      }
      return times;
    },

    /**
     * Opens a service with a long list. Returns the milliseconds to the frame with its first rows, without waits for the bank,
     * and those of a slow frame while the list scrolls.
     */
    async openList({ service, rows }: LongList, length: number): Promise<{ opening: number; frame: number }> {
      const before = slowness();
      const called = performance.now();
      await open(service);
      while (!document.querySelector(rows)) await nextFrame();
      const opening = performance.now() - called - bank.total().ms;

      while (document.querySelectorAll(rows).length < length) await pause(100);
      const frames: number[] = [];
      const content = document.querySelector(rows)?.closest('[data-role="content"]');
      for (let frame = 0; frame < 100; frame++) {
        content?.scrollBy(0, 300);
        frames.push(await nextFrame());
      }
      // One frame in ten is as slow as this
      const frame = frames.sort((a, b) => b - a)[10] ?? Number.NaN;
      const slower = (before + slowness()) / 2;
      return { opening: opening / slower, frame: frame / slower };
    },

    /**
     * Changes between loaded pages. Returns the milliseconds of script, style and layout for each change, without the wait for
     * the next frame.
     */
    async changePages(count: number): Promise<number[]> {
      const pages: string[] = [];
      for (const service of services) {
        await open(service);
        await pause(300);
        pages.push(document.querySelector(".ui-page-active")?.id ?? "");
        await goHome();
      }
      // From here on native answers at once
      native.postMessage = (text) => {
        const { id } = JSON.parse(text);
        queueMicrotask(() => receive(JSON.stringify({ id, ok: true, value: false })));
      };
      const times: number[] = [];
      let slower = 1;
      for (let change = 0; change < count; change++) {
        if (change % 10 === 0) slower = slowness();
        await pause(50);
        times.push((await timeOf(() => call("changePageMobile", pages[change % pages.length]))) / slower);
      }
      return times;
    },

    /** Opens all services one after the other, each from native's home screen, and repeats that. */
    async openServices(times: number): Promise<void> {
      for (let time = 0; time < times; time++) {
        for (const service of services) {
          await open(service);
          await goHome();
        }
      }
    },

    /** Returns for each service how many requests to the bank must be answered one after the other before its page shows. */
    async answersInRow(services: ServiceCall[]): Promise<number[]> {
      const counts: number[] = [];
      for (const service of services) {
        await open(service);
        counts.push(bank.untilPage().inRow);
        await goHome();
      }
      return counts;
    },

    /** Starts to sign the customer out. The page asks first. */
    signOut: () => call("loginOrLogout"),
  };
}

/** Measures how long the page waits for the bank, and how many answers had to come one after the other. */
function makeBankClock() {
  /** The requests without an answer, each with the number of answers in a row before it. */
  const open = new Map<number, number>();
  let since = 0;
  let total = { ms: 0, inRow: 0 };
  let untilPage: typeof total | undefined;
  return {
    asked(id: number, action: string): void {
      if (action === "isNativeShow") untilPage ??= total;
      if (!["invoke", "request"].includes(action)) return;
      if (open.size === 0) since = performance.now();
      open.set(id, total.inRow);
    },
    answered(id: number): void {
      const before = open.get(id);
      if (before === undefined) return;
      open.delete(id);
      const ms = open.size === 0 ? performance.now() - since : 0;
      total = { ms: total.ms + ms, inRow: Math.max(total.inRow, before + 1) };
    },
    total: () => total,
    /** Returns the values up to when the page shows. Later answers delay nobody. */
    untilPage: () => untilPage ?? total,
  };
}

/** Returns the milliseconds of script, style and layout that a change of the page takes. */
async function timeOf(change: () => void): Promise<number> {
  let frameBegan = 0;
  requestAnimationFrame(() => {
    frameBegan = performance.now();
  });
  const called = performance.now();
  change();
  for (let turn = 0; turn < 100; turn++) await undefined;
  const script = performance.now() - called;
  return new Promise((resolve) =>
    requestAnimationFrame(() => {
      document.body.getBoundingClientRect();
      resolve(script + performance.now() - frameBegan);
    }),
  );
}

/** Waits until the next frame is on screen. Returns the milliseconds that the page took to make it. */
const nextFrame = () =>
  new Promise<number>((resolve) =>
    requestAnimationFrame(() => {
      const began = performance.now();
      afterThisFrame(() => resolve(performance.now() - began));
    }),
  );

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Runs a function right after the frame is drawn. A message comes first then; a timer would come after all else. */
function afterThisFrame(f: (event: Event) => void): void {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = f;
  port2.postMessage("");
}
