import { noteMistake } from "../platform/door.ts";

type Names = Record<string, unknown>;
type Call = (...args: unknown[]) => unknown;

/** All published functions and objects, by name. Native, `fn-click` and remembered calls find them here. */
const published: Names = Object.create(null);

/** Functions that load the code of an object, by its name. */
const onDemand = new Map<string, LoadCode>();

/**
 * Loads and publishes the code for a path. False when the function mustn't be called: the code can't be loaded, or the customer has gone
 * elsewhere.
 */
type LoadCode = (path: string) => Promise<boolean>;

/** Makes functions and objects callable by name: for native, `fn-click` and remembered calls. Objects of the same name are merged. */
export function publish(names: Names): void {
  for (const [name, given] of Object.entries(names)) {
    const known = published[name];
    published[name] = isObject(known) && isObject(given) ? { ...known, ...given } : given;
  }
}

/** Makes an object callable by name whose code is loaded at the first call. */
export function publishOnDemand(name: string, loadCode: LoadCode): void {
  onDemand.set(name, loadCode);
}

/**
 * Returns the function published under a name or a path such as "RouteHelper.redirect", or undefined. If its code isn't loaded yet, the
 * returned function loads it first and then makes the call, unless the customer has gone elsewhere. Calls keep their order.
 */
export function lookUp(path: string): Call | undefined {
  const found = lookUpLoaded(path);
  if (found) return found;
  const [name = ""] = path.split(".", 1);
  const loadCode = onDemand.get(name);
  return (
    loadCode && ((...args) => void loadCode(path).then((isLoaded) => isLoaded && callAndReportFaults(path, args, lookUpLoaded)))
  );
}

/** Returns a published function if its code is loaded already, else undefined. */
export function lookUpLoaded(path: string): Call | undefined {
  let found: unknown = published;
  for (const part of path.split(".")) {
    if (!isObject(found) || !Object.hasOwn(found, part)) return undefined;
    found = found[part];
  }
  return typeof found === "function" ? (found as Call) : undefined;
}

/** Returns the name under which a function is published, so that it can be called later. */
export function nameOf(call: unknown): string | undefined {
  for (const [name, given] of Object.entries(published)) {
    if (given === call) return name;
    const member = isObject(given) && Object.keys(given).find((key) => given[key] === call);
    if (member) return `${name}.${member}`;
  }
}

/** Calls a published function by its name. Throws if there is none. */
export const callNamed = (path: string, args: unknown[] = []): unknown => call(lookUp(path), path, args);

function call(found: Call | undefined, path: string, args: unknown[]): unknown {
  if (!found) throw new UnknownName(`${path} is not a function`);
  return found(...args);
}

class UnknownName extends Error {}

/** Calls a published function by its name. Reports a fault, or an unknown name, instead of throwing it. */
export function callAndReportFaults(path: string, args: unknown[], find = lookUp): void {
  try {
    call(find(path), path, args);
  } catch (fault) {
    const isUnknown = fault instanceof UnknownName;
    noteMistake(isUnknown ? fault.message : `${path} has failed`);
    if (!isUnknown) reportError(fault);
  }
}

/** Runs an optional callback: a function, or the name of a published one. Does nothing for any other value, such as a path with a dot. */
export function runCallback(callback: unknown, ...args: unknown[]): void {
  if (typeof callback === "function") callback(...args);
  else if (typeof callback === "string" && !callback.includes(".")) lookUp(callback)?.(...args);
}

const isObject = (value: unknown): value is Names => typeof value === "object" && value !== null;
