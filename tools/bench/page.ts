// Runs in the page of the app, and calls it as native does.
import { slowness } from "./pace.ts";

/** A call of native that opens a screen: the name of an entry, and what it takes. */
export type ServiceCall = [entry: string, ...params: unknown[]];

/** A service that begins with a list. */
export interface LongList {
  service: ServiceCall;
  /** The selector of its rows. */
  rows: string;
}

export function watchPage(services: ServiceCall[]) {
  const { NativeDoor: native, PageDoor: page } = window;
  if (!native || !page) throw new Error("The page has no door to native");
  const { postMessage } = native;
  const { receive } = page;
  let awaited: { action: string; id?: number; resolve: () => void } | undefined;
  /** When the page could first be seen. */
  let shown: Promise<number> | undefined;
  let bank = bankClock();
  native.postMessage = (text) => {
    postMessage(text);
    const { id, action } = JSON.parse(text);
    // Native brings the page to the front at once: the next frame is the first one that a customer sees
    if (action === "switchToHybrid") shown = nextFrame().then(() => performance.now());
    if (awaited && action === awaited.action) awaited.id = id;
    bank.asked(id, action);
  };
  page.receive = (text) => {
    // Reading a long answer twice would count as the app's work
    const id = Number(/^\{"id":(\d+)/.exec(text)?.[1]);
    bank.answered(id);
    receive(text);
    if (awaited && id === awaited.id) awaited.resolve();
  };

  /** Resolves when native has done what the page next asks of it under this name. */
  const done = (action: string) =>
    new Promise<void>((resolve) => {
      awaited = { action, resolve };
    });
  const call = (name: string, ...params: unknown[]) =>
    receive(JSON.stringify({ action: "ExecJSHandler", data: { function: name, params } }));

  /** Gives the milliseconds from native's call to the frame that shows the page, without those that the page waits for the bank. */
  async function open([entry, ...params]: ServiceCall): Promise<number> {
    const inFront = done("switchToHybrid");
    bank = bankClock();
    const called = performance.now();
    call(entry, ...params);
    await inFront;
    return ((await shown) ?? Number.NaN) - called - bank.untilPage().ms;
  }

  async function goHome(): Promise<void> {
    const home = done("open");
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
        // What the page does after it is on screen belongs to no later opening
        await pause(300);
        await goHome();
      }
      return times;
    },

    /**
     * Opens a service with a long list. Gives the milliseconds to the frame that shows its first rows, without those that it
     * waits for the bank, and what a slow frame takes while one scrolls through all of them.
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
      // One in ten is as slow
      const frame = frames.sort((a, b) => b - a)[10] ?? Number.NaN;
      const slower = (before + slowness()) / 2;
      return { opening: opening / slower, frame: frame / slower };
    },

    /** Script, style and layout of page changes, in milliseconds each. The wait for the frame in between is left out. */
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

    /** Opens all services one after the other, each from native's home screen; and that several times. */
    async openServices(times: number): Promise<void> {
      for (let time = 0; time < times; time++) {
        for (const service of services) {
          await open(service);
          await goHome();
        }
      }
    },

    /** How many answers of the bank stand in a row before the page of each service shows. */
    async answersInRow(services: ServiceCall[]): Promise<number[]> {
      const counts: number[] = [];
      for (const service of services) {
        await open(service);
        counts.push(bank.untilPage().inRow);
        await goHome();
      }
      return counts;
    },

    /** The page asks whether the customer means it. */
    signOut: () => call("loginOrLogout"),
  };
}

/** Counts how long the bank owes an answer, and how many answers stood in a row: each had to come before the next question. */
function bankClock() {
  /** The questions that are open, with the number of answers in a row before each. */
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
    /** Until the page comes up: what is still open by then delays nobody. */
    untilPage: () => untilPage ?? total,
  };
}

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

/** Waits until the next frame is on screen. Gives the milliseconds that the page took to make it. */
const nextFrame = () =>
  new Promise<number>((resolve) =>
    requestAnimationFrame(() => {
      const began = performance.now();
      afterThisFrame(() => resolve(performance.now() - began));
    }),
  );

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** A message is the first thing to come after the frame has been drawn; a timer would stand behind all else. */
function afterThisFrame(f: (event: Event) => void): void {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = f;
  port2.postMessage("");
}
