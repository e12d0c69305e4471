/** Runs a function after so many milliseconds. Returns a function that cancels the call. */
export type Later = (ms: number, run: () => void) => () => void;

export const later: Later = (ms, run) => {
  const timer = setTimeout(run, ms);
  return () => clearTimeout(timer);
};

/** Returns a promise that `later` resolves after so many milliseconds. */
export const wait = (later: Later, ms: number): Promise<void> => new Promise((done) => void later(ms, done));

/** Returns a `later` for tests. It skips delays below a second, such as those of the bank's answers. */
export const skipShortDelays =
  (later: Later): Later =>
  (ms, run) =>
    later(ms < 1000 ? 0 : ms, run);
