/** What a test has prepared to go wrong with the next answers of native or the bank. */
export interface Troubles<T> {
  /**
   * Prepares a trouble for the next call, or for the next one with this name, after `callsBefore` that go well. `onTrouble` runs when the
   * call comes, before its answer. The returned function cancels the trouble, or returns false if the call has already come.
   */
  answerNext(trouble: T, name?: string, callsBefore?: number, onTrouble?: () => void): () => boolean;
  /** Returns the trouble for a call that is being answered now, and removes it from the list. Undefined if the call goes well. */
  take(name: string): T | undefined;
}

/** Makes an empty list of prepared troubles. */
export function makeTroubles<T>(): Troubles<T> {
  const upcoming: { trouble: T; name?: string; callsBefore: number; onTrouble?: () => void }[] = [];
  return {
    answerNext(trouble, name, callsBefore = 0, onTrouble) {
      const prepared = { trouble, name, callsBefore, onTrouble };
      upcoming.push(prepared);
      return () => upcoming.includes(prepared) && upcoming.splice(upcoming.indexOf(prepared), 1).length > 0;
    },
    take(name) {
      const first = upcoming.find((prepared) => !prepared.name || prepared.name === name);
      if (!first || first.callsBefore-- > 0) return undefined;
      upcoming.splice(upcoming.indexOf(first), 1);
      first.onTrouble?.();
      return first.trouble;
    },
  };
}
