import { callAPI } from "../backend/requests.ts";
import { log } from "../core/log.ts";
import { isEmptyObj } from "../core/values.ts";
import * as device from "../native/device.ts";
import { closeKeyBoard, showKeyBoard } from "../native/keyboard.ts";
import { clearOTPInput, closeOTP, continueTimer, openOTP, pauseTimer } from "../native/otpScreen.ts";
import {
  choosePhoto,
  openListView,
  pickContact,
  pickContactMultiple,
  pickEarlierTransaction,
  takePhoto,
} from "../native/pickers.ts";
import {
  browserView,
  callChildrenScreen,
  callScreenNative,
  gotoMap,
  payCreditCard,
  switchToNative,
  userGuide,
} from "../native/screens.ts";
import { fetchAdapterNames, getMobileConfig, getRememberUser, loadFavourite, setMobileConfig } from "../native/storedData.ts";
import { callNative, deviceFacts } from "../platform/host.ts";
import { bringForward } from "../screen/pages/changePage.ts";
import { startWaiting } from "../screen/place/waiting.ts";

/** Ends the waiting that other modules started with `showLoading`. Several calls of it count as one. */
let endWait = () => {};

export const Plugins = {
  callAPI,
  getAdapter: fetchAdapterNames,
  getMobileConfig,
  setMobileConfig,
  getRememberUser,
  showLoading() {
    endWait();
    endWait = startWaiting();
  },
  hideLoading(done?: () => void) {
    endWait();
    done?.();
  },
  showKeyBoard,
  closeKeyBoard,
  openOTP,
  closeOTP,
  clearOTPInput,
  pauseTimer,
  continueTimer,
  pickContact,
  pickContactMultiple,
  takePhoto,
  choosePhoto,
  openListView,
  openProviderIOS(params: { categoryCode: string }, done?: (answer: unknown) => void) {
    if (!params?.categoryCode) return log("CategoryCode null.");
    callNative("AppPlugin", "openProviderSelection", [params], (answer) => done?.(isEmptyObj(answer) ? null : answer));
  },
  switchToNative,
  callScreenNative,
  callChildrenScreen,
  payCreditCard,
  userGuide,
  loadFavourite,
  browserView,
  gotoMap,
  TransHistory: pickEarlierTransaction,
};

export const DeviceHelper = {
  isAndroid: device.isAndroid,
  isIOS: device.isIOS,
  isPreview: device.isPreview,
  isLowerDevice,
};

export const NativeDevice = {
  getScreenSize: device.getScreenSize,
  getScreenDisplaySize: device.getScreenDisplaySize,
  closeKeyBoard,
  showKeyBoard,
};

export const PhotoViewer = { show: device.PhotoViewer.show };
export const BrowserView = { open: device.BrowserView.open, openFacebook: device.BrowserView.openFacebook };

/** Brings the page in front of native's screen. */
export const switchToHybrid = (done?: () => void): void =>
  device.askIfNativeInFront((nativeInFront) => bringForward(nativeInFront, done));

/** Returns a mark for systems that are too old for some effects, Android before 4.4 and iOS before 7, else false. */
function isLowerDevice(): "ANDROID_LOWER" | "IOS_LOWER" | false {
  const [major = Number.NaN, minor = 0] = (deviceFacts()?.version ?? "").split(".").map((part) => Number.parseInt(part, 10));
  if (device.isAndroid() && (major < 4 || (major === 4 && minor < 4))) return "ANDROID_LOWER";
  return device.isIOS() && major <= 6 ? "IOS_LOWER" : false;
}
