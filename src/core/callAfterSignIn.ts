/** A function's published name and its arguments. */
export interface CallAfterSignIn {
  name: string;
  varible: unknown[];
}

let callAfterSignIn: CallAfterSignIn | undefined;

/** Stores the call that the app makes after the next sign-in, in place of an earlier one. Undefined removes it, and so does `openHome`. */
export function setCallAfterSignIn(call: CallAfterSignIn | undefined): void {
  callAfterSignIn = call;
}

/** Returns the call that `setCallAfterSignIn` has stored, and removes it there. To make the call, use `callByName`. */
export function takeCallAfterSignIn(): CallAfterSignIn | undefined {
  const call = callAfterSignIn;
  callAfterSignIn = undefined;
  return call;
}
