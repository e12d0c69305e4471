import { logMistake } from "../platform/door.ts";

type Names = Record<string, unknown>;
type Call = (...args: unknown[]) => unknown;

const published: Names = Object.create(null);

/** Functions that load the code of an object, by its name. */
const onDemand = new Map<string, LoadCode>();

/** Loads and publishes the code of a function. Resolves to false if that fails or the customer has gone elsewhere. Then don't call it. */
type LoadCode = (name: string) => Promise<boolean>;

/** Makes functions and objects callable by name for native and `fn-click` in the HTML. Objects of one name are merged. */
export function publish(names: Names): void {
  for (const [name, value] of Object.entries(names)) {
    const earlier = published[name];
    published[name] = isObject(earlier) && isObject(value) ? { ...earlier, ...value } : value;
  }
}

/** Makes an object or function callable by name, as `publish` does, but loads its code only at the first call. */
export function publishOnDemand(name: string, loadCode: LoadCode): void {
  onDemand.set(name, loadCode);
}

/** Finds a function by its published name. A call waits until the code is loaded, and may be dropped if the customer leaves meanwhile. */
export function lookUp(name: string): Call | undefined {
  const found = lookUpLoaded(name);
  if (found) return found;
  const [object = ""] = name.split(".", 1);
  const loadCode = onDemand.get(object);
  return loadCode && ((...args) => void loadCode(name).then((loaded) => loaded && callByNameSafely(name, args, lookUpLoaded)));
}

/** Returns a published function such as "RouteHelper.redirect" if its code is loaded already, else undefined. */
export function lookUpLoaded(name: string): Call | undefined {
  let found: unknown = published;
  for (const part of name.split(".")) {
    if (!isObject(found) || !Object.hasOwn(found, part)) return undefined;
    found = found[part];
  }
  return typeof found === "function" ? (found as Call) : undefined;
}

/** Returns the name under which a function is published, such as "RouteHelper.redirect", or undefined if it isn't. */
export function publishedNameOf(f: unknown): string | undefined {
  for (const [name, value] of Object.entries(published)) {
    if (value === f) return name;
    const member = isObject(value) && Object.keys(value).find((key) => value[key] === f);
    if (member) return `${name}.${member}`;
  }
}

/** Calls a published function such as "RouteHelper.redirect", once its code is loaded. Throws if nothing is published as "RouteHelper". */
export const callByName = (name: string, args: unknown[] = []): unknown => call(lookUp(name), name, args);

function call(found: Call | undefined, name: string, args: unknown[]): unknown {
  if (!found) throw new UnknownName(`${name} is not a function`);
  return found(...args);
}

class UnknownName extends Error {}

/** Calls a published function by its name. Errors and unknown names are only logged. Pass `lookUpLoaded` to load no code for the call. */
export function callByNameSafely(name: string, args: unknown[], findFunction = lookUp): void {
  try {
    call(findFunction(name), name, args);
  } catch (error) {
    const isUnknown = error instanceof UnknownName;
    logMistake(isUnknown ? error.message : `${name} has failed`);
    if (!isUnknown) reportError(error);
  }
}

/** Runs a callback, which is a function or the published name of one. Does nothing for any other value, or if the name has a dot. */
export function runCallback(callback: unknown, ...args: unknown[]): void {
  if (typeof callback === "function") callback(...args);
  else if (typeof callback === "string" && !callback.includes(".")) lookUp(callback)?.(...args);
}

const isObject = (value: unknown): value is Names => typeof value === "object" && value !== null;
