/** The functions and objects that native, markup and remembered calls reach by name. */
const published: Record<string, unknown> = Object.create(null);

/** Makes names known to native calls, `fn-click` and remembered calls. A module that is not loaded stays unknown. */
export function publish(names: Record<string, unknown>): void {
  Object.assign(published, names);
}

/** The function behind a name or a dotted path ("RouteHelper.redirect"). The text is looked up, never run. */
export function lookUp(path: string): ((...args: unknown[]) => unknown) | undefined {
  let found: unknown = published;
  for (const part of path.split(".")) {
    if (found === null || typeof found !== "object" || !Object.hasOwn(found, part)) return undefined;
    found = (found as Record<string, unknown>)[part];
  }
  return typeof found === "function" ? (found as (...args: unknown[]) => unknown) : undefined;
}

/** Calls a published function, detached from its object. Throws when the name leads to none. */
export function callNamed(path: string, args: unknown[] = []): unknown {
  const found = lookUp(path);
  if (!found) throw new Error(`${path} is not a function`);
  return found(...args);
}

/** Runs an optional callback: a function, or the plain name of a published one. Anything else is no callback. */
export function exec(callback: unknown, ...args: unknown[]): void {
  if (typeof callback === "function") callback(...args);
  else if (typeof callback === "string" && !callback.includes(".")) lookUp(callback)?.(...args);
}
