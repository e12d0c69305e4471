/** Runs something later. Gives what calls it off. Tests hand the phone a clock of which they can skip some. */
export type Later = (ms: number, run: () => void) => () => void;

export const later: Later = (ms, run) => {
  const timer = setTimeout(run, ms);
  return () => clearTimeout(timer);
};

export const wait = (later: Later, ms: number): Promise<void> => new Promise((done) => void later(ms, done));

/** Leaves out what takes less than a second, as a bank's answer does: only whoever looks at the phone should see it pass. */
export const withoutPauses =
  (later: Later): Later =>
  (ms, run) =>
    later(ms < 1000 ? 0 : ms, run);
