/** Runs something after so many milliseconds. Returns a function that cancels it. */
export type Later = (ms: number, run: () => void) => () => void;

export const later: Later = (ms, run) => {
  const timer = setTimeout(run, ms);
  return () => clearTimeout(timer);
};

/** Waits so many milliseconds by the given clock. */
export const wait = (later: Later, ms: number): Promise<void> => new Promise((done) => void later(ms, done));

/**
 * Returns a clock that runs at once what is due within a second, such as the bank's answers. For tests, which needn't see them
 * take time.
 */
export const skipShortDelays =
  (later: Later): Later =>
  (ms, run) =>
    later(ms < 1000 ? 0 : ms, run);
