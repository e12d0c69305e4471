/** Waits a little for something to come. Returns false when the whole time is over. */
export type WaitStep = () => Promise<boolean>;

/** Makes steps that wait in real time, for so many milliseconds in all. */
export function waitInRealTime(ms: number): WaitStep {
  const end = Date.now() + ms;
  return async () => {
    await new Promise((done) => setTimeout(done, 20));
    return Date.now() < end;
  };
}

/** In milliseconds. All leaps together take some minutes, more than the app waits for anything. */
const LONGEST_LEAP = 120_000;

/** Makes steps that skip the page's time in growing leaps, without real waiting. */
export function waitBySkipping(skip: (ms: number) => Promise<void>): WaitStep {
  let leap = 70;
  return async () => {
    await skip(leap);
    leap *= 1.5;
    return leap < LONGEST_LEAP;
  };
}
