/**
 * What travels between the page and the native shell: JSON texts, one a message.
 *
 * The page sends with `NativeDoor.postMessage(text)`: an object that an Android shell puts on the window, and that an iOS
 * shell offers as a message handler of the same name. Native sends with `PageDoor.receive(text)`, which the page puts on
 * the window.
 *
 * The page's first question is "start" of the plugin "Platform". `DevicePlugin` "wlCommonInitSuccess" says that the page is
 * ready: from then on native may call the functions that src/entry/features.ts lists.
 *
 * Some links leave the app, and the shell sends them on:
 *
 * - `window.open` of a web address belongs in the phone's browser; one of the app's own pictures in a window with a way back.
 *   Android calls `onCreateWindow` for both, iOS `createWebViewWith`.
 * - "tel:" and "mailto:" arrive as a navigation. Cancel it and open the dialler or the mail app.
 * - Any other navigation away from index.html is refused: the page that came would stand before `NativeDoor`.
 *
 * Whoever has `NativeDoor` can have requests signed. Three things keep it to this page, and only the shell can see to them:
 *
 * - No other window has the door. iOS hands `createWebViewWith` a configuration with this page's message handlers: give every
 *   window a new `WKUserContentController`. On Android add the object to no other web view.
 * - No window from outside has an `opener`. The page asks for none; open its address afresh, not as this page's child.
 * - The names of functions for "ExecJSHandler" are the shell's own. None comes from a link, or from what another app hands over.
 */
export type ToNative = { id: number; plugin: string; action: string; args: unknown[] };

export type ToPage =
  /** The answer to the call with this id. `more` says that further answers will follow (keyboard, OTP screen). */
  | { id: number; ok: boolean; value?: unknown; more?: boolean }
  | { event: DeviceEvent }
  /** A call into the page: {action: "ExecJSHandler", data: {function: "RouteHelper.redirect", params: [...]}}. */
  | { action: string; data: unknown };

/** "backbutton" is Android's back key. The page only writes the others into its log. */
export type DeviceEvent = "backbutton" | "online" | "resume" | "connected" | "disconnected";

/**
 * Native's actions by plugin: what each is given and what it answers. A call that doesn't keep to it doesn't compile, nor does a
 * shell that lacks an action. Here stands the plugin "Platform", which serves the page itself; src/native/actions.ts adds those of
 * the app, and says how to read them.
 */
export interface NativeActions {
  Platform: PlatformActions;
}

export interface PlatformActions {
  /** The page's script runs. Native answers once it is ready to be called. */
  start: { args: []; answer: StartFacts };
  hideSplash: { args: []; answer: undefined };
  /** `look` says how long ("short", "long") and where it shows ("top", "center", "bottom", and how many px off). */
  toast: {
    args: [text: string, look?: { duration: string; position: string; addPixelsY: number }];
    answer: undefined;
  };
  /** Asks whether there is a connection. */
  network: { args: []; answer: { isNetworkConnected: boolean } };
  /** A direct adapter request: POST with the one form parameter `params`. Fails with `errorCode` and `errorMsg`. */
  request: { args: [{ path: string; params: string; timeout: number; headers: Record<string, string> }]; answer: unknown };
  /**
   * Opens a window of the app's own browser over the page, with a way back. Goes on answering: with each address that the
   * window loads, and at last with "exit". The page gives the window its number.
   */
  openWindow: { args: [window: number, address: string, options: string]; answer: WindowEvent; again: true };
  closeWindow: { args: [window: number]; answer: undefined };
  /** Hands an address to the phone: the store opens in its own app, any other page in the phone's browser. */
  openAddress: { args: [address: string]; answer: undefined };
  /** A word to the shell itself, such as "onExitApp". */
  send: { args: [action: string, data: Record<string, unknown>]; answer: undefined };
  log: { args: [level: "debug" | "error", text: string]; answer: undefined };
}

export type PluginName = keyof NativeActions;
export type ActionName<P extends PluginName> = keyof NativeActions[P] & string;

/** The values that an action is given. */
export type Args<P extends PluginName, A extends ActionName<P>> = NativeActions[P][A] extends { args: infer T extends unknown[] }
  ? T
  : never;

export type Answer<P extends PluginName, A extends ActionName<P>> = NativeActions[P][A] extends { answer: infer T } ? T : never;

/** Those that may be called without a value. */
export type BareAction<P extends PluginName> = {
  [A in ActionName<P>]: [] extends Args<P, A> ? A : never;
}[ActionName<P>];

export interface WindowEvent {
  event: "loadstart" | "loadstop" | "loaderror" | "exit";
  url?: string;
}

/** Without its device and environment the app doesn't start. */
export interface StartFacts {
  /** `platform` is "Android" or "iOS". */
  device: { platform: string; version: string; model: string };
  environment: "ANDROID" | "IPHONE" | "IPAD";
  appVersion: string;
  /** True also opens the services that aren't offered to customers yet. */
  allServices?: boolean;
}
