/** Lets some time pass for something to come. Gives false once there is no hope left. */
export type Patience = () => Promise<boolean>;

export function waitFor(ms: number): Patience {
  const end = Date.now() + ms;
  return async () => {
    await new Promise((done) => setTimeout(done, 20));
    return Date.now() < end;
  };
}

/** Adds up to some minutes, more than the app waits for anything. */
const LONGEST_LEAP = 120_000;

/** Skips time in growing leaps, and doesn't wait at all. */
export function skipTo(skip: (ms: number) => Promise<void>): Patience {
  let leap = 70;
  return async () => {
    await skip(leap);
    leap *= 1.5;
    return leap < LONGEST_LEAP;
  };
}
