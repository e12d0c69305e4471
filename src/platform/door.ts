import { isByHand, problemWithAnswer } from "./answers.ts";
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
/** What native says by itself. */
export type Word = Exclude<ToPage, AnswerFromNative>;

interface Asked {
  /** "AppPlugin.sign" */
  path: string;
  ok?: Answered;
  fail?: Answered;
  /** Milliseconds that native has been given for it. */
  mayTake: number;
  silence?: ReturnType<typeof setTimeout>;
}

const unanswered = new Map<number, Asked>();
let door: NativeDoor | undefined;
/**
 * Where the numbers of this start begin: no earlier one has used them. A shell answers into whatever page its web view holds, also to
 * the calls of the one before.
 */
export const FIRST_NUMBER = Date.now() % 2 ** 30;
let lastId = FIRST_NUMBER;
let hear: (word: Word) => void = () => {};

/** Opens the way to native and back. False in a browser, which has no native shell: every call fails there. */
export function openDoor(listener: typeof hear): boolean {
  hear = listener;
  window.PageDoor = { receive };
  door = window.NativeDoor ?? window.webkit?.messageHandlers?.NativeDoor;
  return door !== undefined;
}

/** Makes a call that can be posted now or later. */
export function register(plugin: string, action: string, args: unknown[], ok?: Answered, fail?: Answered, mayTake = 0): ToNative {
  lastId += 1;
  unanswered.set(lastId, { path: `${plugin}.${action}`, ok, fail, mayTake });
  return { id: lastId, plugin, action, args };
}

export function post(call: ToNative): void {
  if (!door) return queueMicrotask(() => answer({ id: call.id, ok: false }));
  noteSilence(call.id);
  door.postMessage(JSON.stringify(call));
}

function receive(text: string): void {
  const message = read(text);
  if (!message) return;
  if (!("id" in message)) return hear(message);
  const path = unanswered.get(message.id)?.path;
  const problem = path && (message.ok ? problemWithAnswer(path, message) : `${path} has failed`);
  if (problem) noteMistake(problem);
  answer(message);
}

function answer({ id, ok, value, more }: AnswerFromNative): void {
  const question = unanswered.get(id);
  clearTimeout(question?.silence);
  if (!more) unanswered.delete(id);
  guarded(() => (ok ? question?.ok : question?.fail)?.(value));
}

/** A fault in one listener reaches neither the next one nor native. */
export function guarded(f: () => void): void {
  try {
    f();
  } catch (fault) {
    reportError(fault);
  }
}

// What a shell does wrong

const noted = new Set<string>();

/**
 * Tells whoever makes the shell of a mistake, in native's log and on the console. The text names actions and functions, and never
 * holds a value. A mistake that is made again and again is told once.
 */
export function noteMistake(text: string, level: "debug" | "error" = "debug"): void {
  if (noted.has(text)) return;
  noted.add(text);
  if (level === "error") console.error(text);
  else console.warn(text);
  // At once: it may be what keeps all other calls waiting
  if (door) post(register("Platform", "log", [level, text]));
}

/** In ms, beyond what native has been given. */
const LONG = 10_000;

function noteSilence(id: number): void {
  const question = unanswered.get(id);
  if (!question?.ok || isByHand(question.path)) return;
  const { path, mayTake } = question;
  question.silence = setTimeout(noteMistake, LONG + mayTake, `${path} hasn't been answered for long`);
}

function read(text: unknown): ToPage | undefined {
  let message: Partial<Record<"id" | "ok" | "event" | "action", unknown>> | null = null;
  try {
    if (typeof text === "string") message = JSON.parse(text);
  } catch {
    // Told below
  }
  const { id, ok, event, action } = message ?? {};
  if ((typeof id === "number" && typeof ok === "boolean") || typeof event === "string" || typeof action === "string") {
    return message as ToPage;
  }
  // The message itself may hold secrets
  const path = unanswered.get(Number(id))?.path;
  noteMistake(`Native has sent a message of no known form${path ? `, in answer to ${path}` : ""}`, "error");
}
