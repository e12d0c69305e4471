import { findAnswerProblem, isAnsweredByCustomer } from "./answers.ts";
import type { ToNative, ToPage } from "./messages.ts";

interface NativeDoor {
  postMessage(text: string): void;
}

declare global {
  interface Window {
    NativeDoor?: NativeDoor;
    webkit?: { messageHandlers?: { NativeDoor?: NativeDoor } };
    PageDoor?: { receive(text: string): void };
  }
}

export type Answered = (answer: unknown) => void;
type AnswerFromNative = Extract<ToPage, { id: number }>;
/** A message that native sends by itself: an event, or a call of a function of the page. */
export type NativeMessage = Exclude<ToPage, AnswerFromNative>;

/** A call to native that may still be answered. */
interface PendingCall {
  /** Plugin and action, such as "AppPlugin.sign". */
  path: string;
  ok?: Answered;
  fail?: Answered;
  /** In ms: how long native may take to answer. */
  mayTake: number;
  silence?: ReturnType<typeof setTimeout>;
}

const pendingCalls = new Map<number, PendingCall>();
let door: NativeDoor | undefined;
/** The id before the first call's. It differs at every start of the page, as native may still answer the calls of the page before. */
export const FIRST_CALL_ID = Date.now() % 2 ** 30;
let lastId = FIRST_CALL_ID;
let onMessage: (message: NativeMessage) => void = () => {};

/**
 * Connects the page with native. `whenCalled` gets the messages that native sends by itself. Returns false in a browser without a native
 * shell, where every call fails.
 */
export function openDoor(whenCalled: typeof onMessage): boolean {
  onMessage = whenCalled;
  window.PageDoor = { receive };
  door = window.NativeDoor ?? window.webkit?.messageHandlers?.NativeDoor;
  return door !== undefined;
}

/** Creates a call to native and stores its callbacks. `postCall` sends it, now or later. */
export function registerCall(
  plugin: string,
  action: string,
  args: unknown[],
  ok?: Answered,
  fail?: Answered,
  mayTake = 0,
): ToNative {
  lastId += 1;
  pendingCalls.set(lastId, { path: `${plugin}.${action}`, ok, fail, mayTake });
  return { id: lastId, plugin, action, args };
}

/** Sends a call to native. In a browser it fails at once. */
export function postCall(call: ToNative): void {
  if (!door) return queueMicrotask(() => answer({ id: call.id, ok: false }));
  reportIfUnanswered(call.id);
  door.postMessage(JSON.stringify(call));
}

function receive(text: string): void {
  const message = read(text);
  if (!message) return;
  if (!("id" in message)) return onMessage(message);
  const path = pendingCalls.get(message.id)?.path;
  const problem = path && (message.ok ? findAnswerProblem(path, message) : `${path} has failed`);
  if (problem) noteMistake(problem);
  answer(message);
}

function answer({ id, ok, value, more }: AnswerFromNative): void {
  const pending = pendingCalls.get(id);
  clearTimeout(pending?.silence);
  if (!more) pendingCalls.delete(id);
  runSafely(() => (ok ? pending?.ok : pending?.fail)?.(value));
}

/** Runs `f` and reports its fault instead of throwing it, so that neither the next listener nor native is affected. */
export function runSafely(f: () => void): void {
  try {
    f();
  } catch (fault) {
    reportError(fault);
  }
}

// Mistakes of the native shell

const reported = new Set<string>();

/**
 * Writes a mistake into native's log and the console, for the developers of the shell. Each text is written once. Never put a value into
 * it, only names of actions and functions.
 */
export function noteMistake(text: string, level: "debug" | "error" = "debug"): void {
  if (reported.has(text)) return;
  reported.add(text);
  if (level === "error") console.error(text);
  else console.warn(text);
  // Sent before the calls that wait for native: this mistake may be why they wait
  if (door) postCall(registerCall("Platform", "log", [level, text]));
}

/** In ms, on top of the time that the call may take: then a missing answer is reported. */
const LATE_AFTER = 10_000;

function reportIfUnanswered(id: number): void {
  const pending = pendingCalls.get(id);
  if (!pending?.ok || isAnsweredByCustomer(pending.path)) return;
  const { path, mayTake } = pending;
  pending.silence = setTimeout(noteMistake, LATE_AFTER + mayTake, `${path} hasn't been answered for long`);
}

function read(text: unknown): ToPage | undefined {
  let message: Partial<Record<"id" | "ok" | "event" | "action", unknown>> | null = null;
  try {
    if (typeof text === "string") message = JSON.parse(text);
  } catch {
    // Reported below
  }
  const { id, ok, event, action } = message ?? {};
  if ((typeof id === "number" && typeof ok === "boolean") || typeof event === "string" || typeof action === "string") {
    return message as ToPage;
  }
  // The message isn't logged, as it may hold secrets
  const path = pendingCalls.get(Number(id))?.path;
  noteMistake(`Native has sent a message of no known form${path ? `, in answer to ${path}` : ""}`, "error");
}
