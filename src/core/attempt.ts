/** Runs `f`. If it throws, reports the fault and runs `otherwise`, so that the customer is told and doesn't wait for ever. */
export function attempt(f: () => void, otherwise: () => void): void {
  try {
    f();
  } catch (fault) {
    reportError(fault);
    otherwise();
  }
}
