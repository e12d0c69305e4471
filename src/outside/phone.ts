import { callAPI } from "../backend/requests.ts";
import { log } from "../core/log.ts";
import { isEmptyObj } from "../core/values.ts";
import * as device from "../native/device.ts";
import * as plugins from "../native/plugins.ts";
import { callNative, deviceFacts } from "../platform/host.ts";
import { bringForward } from "../screen/pages/changePage.ts";
import { wait } from "../screen/pages/place.ts";

/** What outsiders wait for: one wait, however often they say so. */
let endWait = () => {};

export const Plugins = {
  callAPI,
  getAdapter: plugins.getAdapter,
  getMobileConfig: plugins.getMobileConfig,
  setMobileConfig: plugins.setMobileConfig,
  getRememberUser: plugins.getRememberUser,
  showLoading() {
    endWait();
    endWait = wait();
  },
  hideLoading(done?: () => void) {
    endWait();
    done?.();
  },
  showKeyBoard: plugins.showKeyBoard,
  closeKeyBoard: plugins.closeKeyBoard,
  openOTP: plugins.openOTP,
  closeOTP: plugins.closeOTP,
  clearOTPInput: plugins.clearOTPInput,
  pauseTimer: plugins.pauseTimer,
  continueTimer: plugins.continueTimer,
  pickContact: plugins.pickContact,
  pickContactMultiple: plugins.pickContactMultiple,
  takePhoto: plugins.takePhoto,
  choosePhoto: plugins.choosePhoto,
  openListView: plugins.openListView,
  openProviderIOS(params: { categoryCode: string }, done?: (answer: unknown) => void) {
    if (!params?.categoryCode) return log("CategoryCode null.");
    callNative("AppPlugin", "openProviderSelection", [params], (answer) => done?.(isEmptyObj(answer) ? null : answer));
  },
  switchToNative: plugins.switchToNative,
  callScreenNative: plugins.callScreenNative,
  callChildrenScreen: plugins.callChildrenScreen,
  payCreditCard: plugins.payCreditCard,
  userGuide: plugins.userGuide,
  loadFavourite: plugins.loadFavourite,
  browserView: plugins.browserView,
  gotoMap: plugins.gotoMap,
  TransHistory: plugins.TransHistory,
};

export const DeviceHelper = {
  isAndroid: device.isAndroid,
  isIOS: device.isIOS,
  isPreview: device.isPreview,
  isLowerDevice,
};

export const NativeDevice = {
  getScreenSize: (done: (size: object) => void) => callNative("DevicePlugin", "screenSize", [], (size) => done(size ?? {})),
  getScreenDisplaySize: device.getScreenDisplaySize,
  closeKeyBoard: plugins.closeKeyBoard,
  showKeyBoard: plugins.showKeyBoard,
};

export const PhotoViewer = { show: device.PhotoViewer.show };
export const BrowserView = { open: device.BrowserView.open, openFacebook: device.BrowserView.openFacebook };

export const switchToHybrid = (done?: () => void): void =>
  device.isNativeShow((nativeInFront) => bringForward(nativeInFront, done));

/** A mark for a system too old for some effects: Android before 4.4, iOS before 7. */
function isLowerDevice(): "ANDROID_LOWER" | "IOS_LOWER" | false {
  const [major = Number.NaN, minor = 0] = (deviceFacts()?.version ?? "").split(".").map((part) => Number.parseInt(part, 10));
  if (device.isAndroid() && (major < 4 || (major === 4 && minor < 4))) return "ANDROID_LOWER";
  return device.isIOS() && major <= 6 ? "IOS_LOWER" : false;
}
