/** A call that waits for a sign-in: a published name and its arguments. */
export interface RememberedCall {
  name: string;
  varible: unknown[];
}

let remembered: RememberedCall | undefined;

/** Only the last call waits. Whoever goes home, or signs in, no longer wants it. */
export function remember(call: RememberedCall | undefined): void {
  remembered = call;
}

export function takeRemembered(): RememberedCall | undefined {
  const call = remembered;
  remembered = undefined;
  return call;
}
