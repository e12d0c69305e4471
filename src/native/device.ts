import { log } from "../core/log.ts";
import { isEmptyObj } from "../core/values.ts";
import { builtInAppVersion, callNative, deviceFacts, environment } from "../platform/host.ts";
import { askWithTimeLimit } from "./timeLimit.ts";

/** True on an iPhone or iPad. In a browser both `isIOS` and `isAndroid` are false. */
export function isIOS(): boolean {
  const facts = deviceFacts();
  if (!facts) console.error(JSON.stringify("There are no device facts"));
  return facts?.platform === "iOS";
}

export const isAndroid = (): boolean => environment() === "ANDROID";
export const isPreview = (): boolean => environment() === "PREVIEW";
export const isPhone = (): boolean => isIOS() || isAndroid();

/** Asks native for the id by which the bank knows the phone. */
export function getDeviceId(done?: (id: unknown) => void, failed?: (error: unknown) => void): void {
  callNative("DevicePlugin", "getDeviceId", [], done, failed);
}

/** What native has told about the phone and the app. */
const phoneFacts = { id: "", appVersion: "", name: "" };

/**
 * Asks native for the phone's id and name and the app's version. Nothing waits for the answers. The screen's size isn't used, but native
 * expects to be asked.
 */
export function loadPhoneFacts(): void {
  getScreenSize(() => {});
  if (isPreview()) phoneFacts.id = "previewDummyId";
  else fetchDeviceId();
  if (isPhone()) {
    callNative("DevicePlugin", "deviceName", [], (name) => {
      phoneFacts.name = String(name ?? "");
    });
  }
  callNative("AppPlugin", "getAppVersion", [], (version) => {
    if (!isEmptyObj(version)) phoneFacts.appVersion = String(version);
  });
}

/** Asks native for the phone's id and stores it for `deviceId`: "UNKNOWN" if native fails. */
export function fetchDeviceId(): void {
  getDeviceId(
    (id) => {
      phoneFacts.id = String(id ?? "");
    },
    () => {
      phoneFacts.id = "UNKNOWN";
    },
  );
}

/** Returns the id by which the bank knows the phone, or "" until native has named it. */
export const deviceId = (): string => phoneFacts.id;

/** Returns the name that the owner has given the phone, or else its model. */
export const deviceName = (): string => phoneFacts.name || deviceFacts()?.model || "UNDEFINED";

/** Returns the app's version: the one that native has reported since, or else the one from the start. */
export const getAppVersion = (): string => phoneFacts.appVersion || builtInAppVersion();

/** Returns the code that marks requests of this app for the bank. */
export const getChannelCode = (): string => "E_MOBILE";

/** Asks native whether a screen of its own is in front of the page. `done` gets false if native doesn't answer within a second. */
export function askIfNativeInFront(done: (isInFront: boolean) => void): void {
  if (isPhone()) askWithTimeLimit("AppPlugin", "isNativeShow", [], false, (isInFront) => done(isInFront === true));
  else done(false);
}

/** Tells native that the page is ready: from now on native may call its functions. */
export function noticeWlCommonInitSuccess(): void {
  callNative("DevicePlugin", "wlCommonInitSuccess");
}

/** Asks native for the size of the screen. */
export const getScreenSize = (done: (size: object) => void): void =>
  callNative("DevicePlugin", "screenSize", [], (size) => done(size ?? {}));

/** Asks native for the height of the keyboard and of what stays visible above it, in px. */
export function getScreenDisplaySize(done: (size: { height: number; visible: number }) => void): void {
  callNative("DevicePlugin", "getKeyboardHeight", [], (size) => done(size as { height: number; visible: number }));
}

/** Native's full-screen viewer for pictures. */
export const PhotoViewer = {
  show(url: string, title = "", options: object = {}): void {
    log("PhotoViewer", url, title, options);
    callNative("PhotoViewer", "show", [url, title, options]);
  },
};

/** A browser view of native's, for other modules. Links in the app open in `browserView` instead. */
export const BrowserView = {
  open(url: string, title = "", options: object = {}): void {
    if (isAddress(url)) callNative("BrowserView", "open", [url, title, options]);
  },
  openFacebook(url: string, pageId = ""): void {
    if (!isAddress(url)) return;
    if (isAndroid()) callNative("ApplicationPlugin", "facebook", [url, pageId]);
    else if (isIOS()) callNative("ApplicationPlugin", "openURL", pageId ? [`fb://page/?id=${pageId}`, url] : [url]);
  },
};

function isAddress(url: string): boolean {
  if (url && url !== "#") return true;
  log(`BrowserView: Link không hợp lệ! (${url})`);
  return false;
}
