// Runs in the app's page and calls the app as native does
import { measureSlowness } from "./pace.ts";

/** A call by which native opens a screen: the function's name and its parameters. */
export type ServiceCall = [name: string, ...params: unknown[]];

/** A service whose first page has a list that may grow long. */
export interface LongList {
  service: ServiceCall;
  /** The selector of its rows. */
  rows: string;
}

/** Records when a screen of the app appears and how long it has waited for the bank. Returns the measurements to take in the page. */
export function watchPage(services: ServiceCall[]) {
  const { NativeDoor: native, PageDoor: page } = window;
  if (!native || !page) throw new Error("The page has no door to native");
  const { postMessage } = native;
  const { receive } = page;
  let awaitedCall: { action: string; id?: number; resolve: () => void } | undefined;
  /** Resolves with the time at which the customer first sees the page. */
  let shown: Promise<number> | undefined;
  let bank = makeBankClock();
  native.postMessage = (text) => {
    postMessage(text);
    const { id, action } = JSON.parse(text);
    // Native shows the web view at once, so the next frame is the first that a customer sees
    if (action === "switchToHybrid") shown = nextFrame().then(() => performance.now());
    if (awaitedCall && action === awaitedCall.action) awaitedCall.id = id;
    bank.asked(id, action);
  };
  page.receive = (text) => {
    // To parse a long answer here would count as the app's work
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

  /** Opens a service. Returns the milliseconds from native's call to the first frame with the page, without the time for the bank. */
  async function open([name, ...params]: ServiceCall): Promise<number> {
    const inFront = whenCalled("switchToHybrid");
    bank = makeBankClock();
    const called = performance.now();
    call(name, ...params);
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
        const before = measureSlowness();
        const took = await open(service);
        times.push((2 * took) / (before + measureSlowness()));
        // Work of the page after it is on screen mustn't count for the next opening
        await pause(300);
        await goHome();
      }
      return times;
    },

    /**
     * Opens a service with a long list. `opening` is the time until its first rows appear, without waits for the bank. `frame` is the time
     * that a slow frame takes while the list scrolls. Both are in milliseconds.
     */
    async openList({ service, rows }: LongList, length: number): Promise<{ opening: number; frame: number }> {
      const before = measureSlowness();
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
      // One frame in ten takes at least as long as this one
      const frame = frames.sort((a, b) => b - a)[10] ?? Number.NaN;
      const slower = (before + measureSlowness()) / 2;
      return { opening: opening / slower, frame: frame / slower };
    },

    /** Changes between loaded pages. Returns the milliseconds of script, style and layout for each change. */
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
        if (change % 10 === 0) slower = measureSlowness();
        await pause(50);
        times.push((await timeChange(() => call("changePageMobile", pages[change % pages.length]))) / slower);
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

    /** Returns for each service how many answers of the bank its page needs one after the other before it appears. */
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

/** Measures how long the page waits for the bank, and how many answers it needs one after the other. */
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
    /** Returns what `total` returned when the page appeared. */
    untilPage: () => untilPage ?? total,
  };
}

/** Runs a change of the page. Returns the milliseconds that its script, style and layout take. */
async function timeChange(change: () => void): Promise<number> {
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

/** Waits until the next frame is on screen. Returns the milliseconds that the page has taken to make it. */
const nextFrame = () =>
  new Promise<number>((resolve) =>
    requestAnimationFrame(() => {
      const began = performance.now();
      afterThisFrame(() => resolve(performance.now() - began));
    }),
  );

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Runs a function right after the current frame is drawn. A message arrives before other work, but a timer would run after it. */
function afterThisFrame(run: (event: Event) => void): void {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = run;
  port2.postMessage("");
}
