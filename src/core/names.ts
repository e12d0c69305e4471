import { noteMistake } from "../platform/door.ts";

type Names = Record<string, unknown>;
type Call = (...args: unknown[]) => unknown;

/** The functions and objects that native, markup and remembered calls reach by name. */
const published: Names = Object.create(null);

/** By name, what brings an object whose code isn't here yet. */
const onDemand = new Map<string, Bring>();

/** Fetches and publishes the code behind a path that begins with the name. False when nothing is to be called: it can't be had, or nobody wants it any more. */
type Bring = (path: string) => Promise<boolean>;

/**
 * Makes names known to native calls, `fn-click` and remembered calls. A module that is not loaded stays unknown. An object may
 * get its members from several modules.
 */
export function publish(names: Names): void {
  for (const [name, given] of Object.entries(names)) {
    const known = published[name];
    published[name] = isObject(known) && isObject(given) ? { ...known, ...given } : given;
  }
}

/** Makes a name known whose code is fetched when it is first called. */
export function publishOnDemand(name: string, bring: Bring): void {
  onDemand.set(name, bring);
}

/**
 * The function behind a name or a dotted path ("RouteHelper.redirect"). The text is looked up, never run. Where the code isn't
 * here yet, the function fetches it first and then makes the call; calls that wait for the same code keep their order.
 */
export function lookUp(path: string): Call | undefined {
  const found = lookUpHere(path);
  if (found) return found;
  const [name = ""] = path.split(".", 1);
  const bring = onDemand.get(name);
  return bring && ((...args) => void bring(path).then((isHere) => isHere && callOrNote(path, args, lookUpHere)));
}

/** The same, but nothing when the code isn't here yet: for what isn't worth fetching it. */
export function lookUpHere(path: string): Call | undefined {
  let found: unknown = published;
  for (const part of path.split(".")) {
    if (!isObject(found) || !Object.hasOwn(found, part)) return undefined;
    found = found[part];
  }
  return typeof found === "function" ? (found as Call) : undefined;
}

/** The name under which a function is published, for a call that is to be made later. */
export function nameOf(call: unknown): string | undefined {
  for (const [name, given] of Object.entries(published)) {
    if (given === call) return name;
    const member = isObject(given) && Object.keys(given).find((key) => given[key] === call);
    if (member) return `${name}.${member}`;
  }
}

/** Calls a published function, detached from its object. Throws when the name leads to none. */
export const callNamed = (path: string, args: unknown[] = []): unknown => call(lookUp(path), path, args);

function call(found: Call | undefined, path: string, args: unknown[]): unknown {
  if (!found) throw new UnknownName(`${path} is not a function`);
  return found(...args);
}

class UnknownName extends Error {}

/** For whoever calls from outside, or has gone on: a fault is written down, with the name that was called. */
export function callOrNote(path: string, args: unknown[], find = lookUp): void {
  try {
    call(find(path), path, args);
  } catch (fault) {
    const isUnknown = fault instanceof UnknownName;
    noteMistake(isUnknown ? fault.message : `${path} has failed`);
    if (!isUnknown) reportError(fault);
  }
}

/** Runs an optional callback: a function, or the plain name of a published one. Anything else is no callback. */
export function exec(callback: unknown, ...args: unknown[]): void {
  if (typeof callback === "function") callback(...args);
  else if (typeof callback === "string" && !callback.includes(".")) lookUp(callback)?.(...args);
}

const isObject = (value: unknown): value is Names => typeof value === "object" && value !== null;
