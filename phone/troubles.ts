/** Troubles prepared for coming answers. */
export interface Troubles<T> {
  /**
   * Prepares a trouble for the next answer, or for the next one to the call `name`, after so many calls that go well. `onTrouble`
   * runs as it happens. Returns a function that cancels it, and returns true if it hadn't happened yet.
   */
  next(trouble: T, name?: string, after?: number, onTrouble?: () => void): () => boolean;
  /** Returns and uses up the trouble for a call that is being answered, if there is one. */
  take(name: string): T | undefined;
}

/** Makes an empty list of prepared troubles. */
export function makeTroubles<T>(): Troubles<T> {
  const upcoming: { trouble: T; name?: string; after: number; struck?: () => void }[] = [];
  return {
    next(trouble, name, after = 0, struck) {
      const one = { trouble, name, after, struck };
      upcoming.push(one);
      return () => upcoming.includes(one) && upcoming.splice(upcoming.indexOf(one), 1).length > 0;
    },
    take(name) {
      const first = upcoming.find((one) => !one.name || one.name === name);
      if (!first || first.after-- > 0) return undefined;
      upcoming.splice(upcoming.indexOf(first), 1);
      first.struck?.();
      return first.trouble;
    },
  };
}
