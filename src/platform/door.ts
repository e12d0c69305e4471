import { describeWrongAnswer, waitsForCustomer } from "./answers.ts";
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

export type OnAnswer = (answer: unknown) => void;
type AnswerFromNative = Extract<ToPage, { id: number }>;
/** A message that native sends by itself: an event, or a call of a function of the page. */
export type NativeMessage = Exclude<ToPage, AnswerFromNative>;

interface PendingCall {
  /** Plugin and action, such as "AppPlugin.sign". */
  path: string;
  onAnswer?: OnAnswer;
  failed?: OnAnswer;
  expectedMsForLog: number;
  lateTimer?: ReturnType<typeof setTimeout>;
}

const pendingCalls = new Map<number, PendingCall>();
let door: NativeDoor | undefined;
/** Ids count up from this number. It differs at every start of the page, as native may still answer earlier calls. */
export const ID_OFFSET = Date.now() % 2 ** 30;
let lastId = ID_OFFSET;
let onMessage: (message: NativeMessage) => void = () => {};

/** Connects the page with native. `onNativeMessage` gets all that native sends except answers. Returns false in a browser. */
export function openDoor(onNativeMessage: typeof onMessage): boolean {
  onMessage = onNativeMessage;
  window.PageDoor = { receive };
  door = window.NativeDoor ?? window.webkit?.messageHandlers?.NativeDoor;
  return door !== undefined;
}

/** Returns a call for `sendCall`, and stores its callbacks. An answer that takes 10 s longer than `expectedMsForLog` is logged as late. */
export function prepareCall(
  plugin: string,
  action: string,
  args: unknown[],
  onAnswer?: OnAnswer,
  failed?: OnAnswer,
  expectedMsForLog = 0,
): ToNative {
  lastId += 1;
  pendingCalls.set(lastId, { path: `${plugin}.${action}`, onAnswer, failed, expectedMsForLog });
  return { id: lastId, plugin, action, args };
}

/** Sends a call from `prepareCall` to native. In a browser, the call's `failed` runs instead. Outside `src/platform`, use `callNative`. */
export function sendCall(call: ToNative): void {
  if (!door) return queueMicrotask(() => runAnswerCallback({ id: call.id, ok: false }));
  logIfUnanswered(call.id);
  door.postMessage(JSON.stringify(call));
}

function receive(text: string): void {
  const message = parseMessage(text);
  if (!message) return;
  if (!("id" in message)) return onMessage(message);
  const path = pendingCalls.get(message.id)?.path;
  const problem = path && (message.ok ? describeWrongAnswer(path, message) : `${path} has failed`);
  if (problem) logMistake(problem);
  runAnswerCallback(message);
}

function runAnswerCallback({ id, ok, value, more }: AnswerFromNative): void {
  const pending = pendingCalls.get(id);
  clearTimeout(pending?.lateTimer);
  if (!more) pendingCalls.delete(id);
  runSafely(() => (ok ? pending?.onAnswer : pending?.failed)?.(value));
}

/** Runs `f` at once. If it throws, the error is logged and the caller goes on. */
export function runSafely(f: () => void): void {
  try {
    f();
  } catch (error) {
    reportError(error);
  }
}

// Mistakes in the calls between page and native

const reported = new Set<string>();

/** Logs a mistake in the calls between native and the page. Each `text` is logged only once, and must contain no values. */
export function logMistake(text: string, level: "debug" | "error" = "debug"): void {
  if (reported.has(text)) return;
  reported.add(text);
  if (level === "error") console.error(text);
  else console.warn(text);
  // Sent before the calls that wait for native: this mistake may be why they wait
  if (door) sendCall(prepareCall("Platform", "log", [level, text]));
}

/** In ms: how long after a call's `expectedMsForLog` a missing answer is logged. */
const LATE_AFTER = 10_000;

function logIfUnanswered(id: number): void {
  const pending = pendingCalls.get(id);
  if (!pending?.onAnswer || waitsForCustomer(pending.path)) return;
  const { path, expectedMsForLog } = pending;
  pending.lateTimer = setTimeout(logMistake, LATE_AFTER + expectedMsForLog, `${path} hasn't been answered for long`);
}

function parseMessage(text: unknown): ToPage | undefined {
  let message: Partial<Record<"id" | "ok" | "event" | "action", unknown>> | null = null;
  try {
    if (typeof text === "string") message = JSON.parse(text);
  } catch {
    // Logged below
  }
  const { id, ok, event, action } = message ?? {};
  if ((typeof id === "number" && typeof ok === "boolean") || typeof event === "string" || typeof action === "string") {
    return message as ToPage;
  }
  // The message isn't logged, as it may hold secrets
  const path = pendingCalls.get(Number(id))?.path;
  logMistake(`Native has sent a message of no known form${path ? `, in answer to ${path}` : ""}`, "error");
}
