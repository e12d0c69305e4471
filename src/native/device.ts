import { log } from "../core/log.ts";
import { isEmptyObj } from "../core/values.ts";
import { appVersionProperty, callNative, deviceFacts, environment } from "../platform/host.ts";
import { askInTime } from "./inTime.ts";

/** True on an iPad too. On a phone exactly one of `isIOS` and `isAndroid` is true, in the browser preview neither. */
export function isIOS(): boolean {
  const facts = deviceFacts();
  if (!facts) console.error(JSON.stringify("There are no device facts"));
  return facts?.platform === "iOS";
}

export const isAndroid = (): boolean => environment() === "ANDROID";
export const isPreview = (): boolean => environment() === "PREVIEW";
export const isPhone = (): boolean => isIOS() || isAndroid();

export function getDeviceId(done?: (id: unknown) => void, failed?: (error: unknown) => void): void {
  callNative("DevicePlugin", "getDeviceId", [], done, failed);
}

/** What native has said of this phone and of the app on it. */
const told = { id: "", appVersion: "", name: "" };

/** Asks native for what nothing waits for. Of the screen's size nothing here makes use, but native expects the question. */
export function meetPhone(): void {
  getScreenSize(() => {});
  if (isPreview()) told.id = "previewDummyId";
  else getOrGenerateDeviceId();
  if (isPhone()) {
    callNative("DevicePlugin", "deviceName", [], (name) => {
      told.name = String(name ?? "");
    });
  }
  callNative("AppPlugin", "getAppVersion", [], (version) => {
    if (!isEmptyObj(version)) told.appVersion = String(version);
  });
}

/** Asks native by which id the bank knows the phone. */
export function getOrGenerateDeviceId(): void {
  getDeviceId(
    (id) => {
      told.id = String(id ?? "");
    },
    () => {
      told.id = "UNKNOWN";
    },
  );
}

/** Empty until native has said it. */
export const deviceId = (): string => told.id;

/** As its owner calls it, or its model. */
export const deviceName = (): string => told.name || deviceFacts()?.model || "UNDEFINED";

/** The version that native has reported, or else the one that it was built with. */
export const getAppVersion = (): string => told.appVersion || appVersionProperty();

/** By which the bank knows requests from this app. */
export const getChannelCode = (): string => "E_MOBILE";

/** Whether a native screen is in front of this page. No page change waits longer than a moment for native's word. */
export function isNativeShow(done: (front: boolean) => void): void {
  if (isPhone()) askInTime("AppPlugin", "isNativeShow", [], false, (front) => done(front === true));
  else done(false);
}

/** Tells native that it may call into the page from now on. */
export function noticeWlCommonInitSuccess(): void {
  callNative("DevicePlugin", "wlCommonInitSuccess");
}

export const getScreenSize = (done: (size: object) => void): void =>
  callNative("DevicePlugin", "screenSize", [], (size) => done(size ?? {}));

/** The keyboard's height, and what stays visible above it. */
export function getScreenDisplaySize(done: (size: { height: number; visible: number }) => void): void {
  callNative("DevicePlugin", "getKeyboardHeight", [], (size) => done(size as { height: number; visible: number }));
}

/** Native's full-screen picture viewer. */
export const PhotoViewer = {
  show(url: string, title = "", options: object = {}): void {
    log("PhotoViewer", url, title, options);
    callNative("PhotoViewer", "show", [url, title, options]);
  },
};

/** A native browser view of its own, beside the in-app browser that links open. */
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
