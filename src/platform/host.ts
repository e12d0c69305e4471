import type {
  ActionName,
  Answer,
  Args,
  BareAction,
  DeviceEvent,
  PluginName,
  StartFacts,
  ToNative,
  ToPage,
  WindowEvent,
} from "./messages.ts";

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

/** What a browser without a native shell answers in its place. */
const PREVIEW: StartFacts = {
  device: { platform: "Browser", version: "", model: "Browser" },
  environment: "PREVIEW",
  appVersion: "",
};

type Answered = (answer: unknown) => void;

const unanswered = new Map<number, { ok?: Answered; fail?: Answered }>();
const deviceListeners: { event: DeviceEvent | "deviceready"; f: () => void }[] = [];
const receivers = new Map<string, (received: { action: string; data: unknown }) => void>();
const headers: Record<string, string> = {};

let door: NativeDoor | undefined;
let facts: StartFacts | undefined;
let lastId = 0;
/** The calls made before native was there, in their order. Nothing waits any more once it has answered. */
let waiting: ToNative[] | undefined = [];

/** Opens the door to native and calls back once native is ready to be called. */
export function start(done: (facts: StartFacts) => void): void {
  const begin = (answer: unknown) => {
    facts = isStartFacts(answer) ? answer : PREVIEW;
    // A call that is made while these go out joins the end of the line
    for (const call of waiting ?? []) post(call);
    waiting = undefined;
    tellDevice("deviceready");
    done(facts);
  };
  window.PageDoor = { receive };
  door = window.NativeDoor ?? window.webkit?.messageHandlers?.NativeDoor;
  post(register("Platform", "start", [], begin, begin));
}

/**
 * Calls an action of a native plugin. Either callback runs later, never within this call; `ok` runs several times for an
 * action that goes on answering. Whether native answers at all, and whether with what it should, is up to it: the caller looks.
 */
export function callNative<P extends PluginName>(plugin: P, action: BareAction<P>): void;
export function callNative<P extends PluginName, A extends ActionName<P>>(
  plugin: P,
  action: A,
  args: Args<P, A>,
  ok?: (answer?: Answer<P, A>) => void,
  fail?: Answered,
): void;
export function callNative(plugin: string, action: string, args: unknown[] = [], ok?: Answered, fail?: Answered): void {
  const call = register(plugin, action, args, ok, fail);
  if (waiting) waiting.push(call);
  else post(call);
}

export const deviceFacts = (): StartFacts["device"] | undefined => facts?.device;

export const environment = (): StartFacts["environment"] | undefined => facts?.environment;

export const appVersionProperty = (): string => facts?.appVersion ?? "";

/** Listens to the phone. "deviceready" also reaches those who ask after it has happened. */
export function onDevice(event: DeviceEvent | "deviceready", f: () => void): void {
  deviceListeners.push({ event, f });
  if (event === "deviceready" && facts) queueMicrotask(f);
}

/** Takes the calls that native makes under this action. A later receiver replaces the earlier one. */
export function onAction(action: string, f: (received: { action: string; data: unknown }) => void): void {
  receivers.set(action, f);
}

/** Sets a header of every adapter request from now on; without a value the header goes. */
export function setGlobalHeader(name: string, value: string | undefined): void {
  if (value === undefined) delete headers[name];
  else headers[name] = value;
}

export function adapterRequest(
  request: { path: string; params: string; timeout: number },
  ok?: (answer: unknown) => void,
  fail?: (problem: unknown) => void,
): void {
  callNative("Platform", "request", [{ ...request, headers: { ...headers } }], ok, fail);
}

export function networkState(done: (state?: { isNetworkConnected: boolean }) => void): void {
  callNative("Platform", "network", [], done, () => done());
}

let windows = 0;

/**
 * Opens an address in a window of the app's own browser. `hear` gets each address that it loads, and its end, whoever closes it.
 * Gives the function that closes it.
 */
export function openWindow(address: string, options: string, hear: (event: WindowEvent) => void): () => void {
  windows += 1;
  const id = windows;
  callNative(
    "Platform",
    "openWindow",
    [id, address, options],
    (event) => event && hear(event),
    () => hear({ event: "exit" }),
  );
  return () => callNative("Platform", "closeWindow", [id]);
}

export const hideSplash = (): void => callNative("Platform", "hideSplash", []);

export const toast = (text: string): void => callNative("Platform", "toast", [text]);

export const sendToNative = (action: string, data: Record<string, unknown> = {}): void =>
  callNative("Platform", "send", [action, data]);

export const logNative = (level: "debug" | "error", text: string): void => callNative("Platform", "log", [level, text]);

function register(plugin: string, action: string, args: unknown[], ok?: Answered, fail?: Answered): ToNative {
  lastId += 1;
  if (ok || fail) unanswered.set(lastId, { ok, fail });
  return { id: lastId, plugin, action, args };
}

function post(call: ToNative): void {
  if (door) door.postMessage(JSON.stringify(call));
  else queueMicrotask(() => answer({ id: call.id, ok: false }));
}

function receive(text: string): void {
  const message = read(text);
  // What native sent may hold secrets, so the message itself is not written out
  if (!message) console.error("Native sent a message of no known form");
  else if ("id" in message) answer(message);
  else if ("event" in message) tellDevice(message.event);
  else guarded(() => receivers.get(message.action)?.(message));
}

function read(text: string): ToPage | undefined {
  try {
    const message = JSON.parse(text);
    const known =
      (typeof message.id === "number" && typeof message.ok === "boolean") ||
      typeof message.event === "string" ||
      typeof message.action === "string";
    return known ? message : undefined;
  } catch {
    return undefined;
  }
}

function answer({ id, ok, value, more }: Extract<ToPage, { id: number }>): void {
  const callbacks = unanswered.get(id);
  if (!more) unanswered.delete(id);
  guarded(() => (ok ? callbacks?.ok : callbacks?.fail)?.(value));
}

function tellDevice(event: DeviceEvent | "deviceready"): void {
  for (const listener of deviceListeners) if (listener.event === event) guarded(listener.f);
}

/** A fault in one listener reaches neither the next one nor native. */
function guarded(f: () => void): void {
  try {
    f();
  } catch (fault) {
    reportError(fault);
  }
}

function isStartFacts(answer: unknown): answer is StartFacts {
  const given = answer as Partial<StartFacts> | null | undefined;
  return typeof given?.environment === "string" && typeof given.device?.platform === "string";
}
