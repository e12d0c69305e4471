/** A call that is made after the customer has signed in: a published name and its arguments. */
export interface RememberedCall {
  name: string;
  varible: unknown[];
}

let remembered: RememberedCall | undefined;

/** Stores the call to make after the next sign-in, in place of an earlier one. Undefined clears it. */
export function remember(call: RememberedCall | undefined): void {
  remembered = call;
}

/** Returns the stored call and clears it. */
export function takeRemembered(): RememberedCall | undefined {
  const call = remembered;
  remembered = undefined;
  return call;
}
