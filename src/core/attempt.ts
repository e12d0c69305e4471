/** Runs `f` at once. If it throws, logs the error and runs `onError`, which may tell the customer. */
export function attempt(f: () => void, onError: () => void): void {
  try {
    f();
  } catch (error) {
    reportError(error);
    onError();
  }
}
