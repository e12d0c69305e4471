import { log } from "../core/log.ts";
import { isEmpty } from "../core/values.ts";
import { builtInAppVersion, callNative, deviceInfo, environment } from "../platform/host.ts";
import { askWithTimeLimit } from "./timeLimit.ts";

/** True on an iPhone or iPad. In a browser both `isIOS` and `isAndroid` are false. */
export function isIOS(): boolean {
  const info = deviceInfo();
  if (!info) console.error(JSON.stringify("There are no device facts"));
  return info?.platform === "iOS";
}

export const isAndroid = (): boolean => environment() === "ANDROID";
export const isPreview = (): boolean => environment() === "PREVIEW";
export const isPhone = (): boolean => isIOS() || isAndroid();

/** Asks native for the id by which the bank knows the phone. */
export function askDeviceId(done?: (id: unknown) => void, failed?: (error: unknown) => void): void {
  callNative("DevicePlugin", "getDeviceId", [], done, failed);
}

const phoneInfo = { id: "", appVersion: "", name: "" };

/** At the start of the app, asks native for what `deviceId`, `deviceName` and `getAppVersion` return. Doesn't wait for the answers. */
export function loadPhoneInfo(): void {
  // The size isn't used, but native expects the call
  askScreenSize(() => {});
  if (isPreview()) phoneInfo.id = "previewDummyId";
  else loadDeviceId();
  if (isPhone()) {
    callNative("DevicePlugin", "deviceName", [], (name) => {
      phoneInfo.name = String(name ?? "");
    });
  }
  callNative("AppPlugin", "getAppVersion", [], (version) => {
    if (!isEmpty(version)) phoneInfo.appVersion = String(version);
  });
}

/** Asks native for the phone's id, which `deviceId` returns from then on. If native fails, the id is "UNKNOWN". */
export function loadDeviceId(): void {
  askDeviceId(
    (id) => {
      phoneInfo.id = String(id ?? "");
    },
    () => {
      phoneInfo.id = "UNKNOWN";
    },
  );
}

/** Returns the id by which the bank knows the phone: "" until native has answered, and "UNKNOWN" if it can't. */
export const deviceId = (): string => phoneInfo.id;

/** Returns the name that the owner has given the phone, or else its model. */
export const deviceName = (): string => phoneInfo.name || deviceInfo()?.model || "UNDEFINED";

export const getAppVersion = (): string => phoneInfo.appVersion || builtInAppVersion();

/** Returns the code that marks requests of this app for the bank. */
export const getChannelCode = (): string => "E_MOBILE";

/** Asks native whether a screen of its own is in front of the page. `done` gets false if native doesn't answer within a second. */
export function askIfNativeInFront(done: (isInFront: boolean) => void): void {
  if (isPhone()) askWithTimeLimit("AppPlugin", "isNativeShow", [], false, (isInFront) => done(isInFront === true));
  else done(false);
}

/** Tells native that the page is ready: from now on native may call its functions. */
export function tellNativePageIsReady(): void {
  callNative("DevicePlugin", "wlCommonInitSuccess");
}

export const askScreenSize = (done: (size: object) => void): void =>
  callNative("DevicePlugin", "screenSize", [], (size) => done(size ?? {}));

/** Asks native for the height of the keyboard and of what stays visible above it, in px. */
export function askKeyboardHeight(done: (size: { height: number; visible: number }) => void): void {
  callNative("DevicePlugin", "getKeyboardHeight", [], (size) => done(size as { height: number; visible: number }));
}

/** Native's full-screen viewer for pictures. */
export const PhotoViewer = {
  show(url: string, title = "", options: object = {}): void {
    log("PhotoViewer", url, title, options);
    callNative("PhotoViewer", "show", [url, title, options]);
  },
};

/** Another browser of native's, for other modules and Facebook. For all other addresses, the app itself uses `openInAppBrowser`. */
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
