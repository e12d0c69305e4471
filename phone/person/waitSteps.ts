/** Waits a little. Returns false when no more time is left to wait. */
export type WaitStep = () => Promise<boolean>;

/** Makes a wait in small steps of real time, which take so many milliseconds in all. */
export function makeRealWait(ms: number): WaitStep {
  const end = Date.now() + ms;
  return async () => {
    await new Promise((done) => setTimeout(done, 20));
    return Date.now() < end;
  };
}

/** In milliseconds. All steps together skip some minutes, more than the app waits for anything. */
const LONGEST_STEP = 120_000;

/** Makes a wait that skips the page's time in growing steps, without waiting in real time. */
export function makeSkippingWait(skip: (ms: number) => Promise<void>): WaitStep {
  let step = 70;
  return async () => {
    await skip(step);
    step *= 1.5;
    return step < LONGEST_STEP;
  };
}
