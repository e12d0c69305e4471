/** Runs something later. Gives what calls it off. Tests hand the phone a clock of which they can skip some. */
export type Later = (ms: number, run: () => void) => () => void;

export const later: Later = (ms, run) => {
  const timer = setTimeout(run, ms);
  return () => clearTimeout(timer);
};

export const wait = (later: Later, ms: number): Promise<void> => new Promise((done) => void later(ms, done));
