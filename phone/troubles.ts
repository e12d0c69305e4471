/** Troubles that are to come, each with the name of the question whose answer it spoils, or for whatever is asked next. */
export interface Troubles<T> {
  /**
   * `after`: so many questions of that name go well before. Called again, it is for the one after it. `struck` runs as it strikes.
   * Gives what calls it off, which says whether it was still to come.
   */
  next(trouble: T, name?: string, after?: number, struck?: () => void): () => boolean;
  take(name: string): T | undefined;
}

export function makeTroubles<T>(): Troubles<T> {
  const coming: { trouble: T; name?: string; after: number; struck?: () => void }[] = [];
  return {
    next(trouble, name, after = 0, struck) {
      const one = { trouble, name, after, struck };
      coming.push(one);
      return () => coming.includes(one) && coming.splice(coming.indexOf(one), 1).length > 0;
    },
    take(name) {
      const first = coming.find((one) => !one.name || one.name === name);
      if (!first || first.after-- > 0) return undefined;
      coming.splice(coming.indexOf(first), 1);
      first.struck?.();
      return first.trouble;
    },
  };
}
