/**
 * Runs what may stumble over data of a form that nobody expects. Its fault is reported, and `otherwise` runs: nobody is left
 * without a word, or waits for what never comes.
 */
export function attempt(f: () => void, otherwise: () => void): void {
  try {
    f();
  } catch (fault) {
    reportError(fault);
    otherwise();
  }
}
