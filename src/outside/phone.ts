import { sendInEnvelope } from "../backend/requests.ts";
import { log } from "../core/log.ts";
import { isEmpty } from "../core/values.ts";
import * as device from "../native/device.ts";
import { closeKeyboard, openKeyboard } from "../native/keyboard.ts";
import { clearOTPInput, closeOTP, continueTimer, openOTP, pauseTimer } from "../native/otpScreen.ts";
import {
  choosePhoto,
  openListView,
  pickContact,
  pickContacts,
  pickEarlierTransaction,
  takePhotoOnAndroid,
} from "../native/pickers.ts";
import {
  openCardRepayment,
  openCurrentSystemScreen,
  openInAppBrowser,
  openMapOnAndroid,
  openNativeGuide,
  openNativeScreen,
  switchToNative,
} from "../native/screens.ts";
import {
  fetchAdapterNames,
  fetchConfigSetting,
  fetchLastUserName,
  reloadFavourites,
  storeConfigSetting,
} from "../native/storedData.ts";
import { callNative, deviceInfo } from "../platform/host.ts";
import { bringPageToFront } from "../screen/pages/changePage.ts";
import { startWaiting } from "../screen/place/waiting.ts";

/** Ends the waiting that `showLoading` has started. One call is enough, however often `showLoading` was called. */
let endWait = () => {};

export const Plugins = {
  callAPI: sendInEnvelope,
  getAdapter: fetchAdapterNames,
  getMobileConfig: fetchConfigSetting,
  setMobileConfig: storeConfigSetting,
  getRememberUser: fetchLastUserName,
  showLoading() {
    endWait();
    endWait = startWaiting();
  },
  hideLoading(done?: () => void) {
    endWait();
    done?.();
  },
  showKeyBoard: openKeyboard,
  closeKeyBoard: closeKeyboard,
  openOTP,
  closeOTP,
  clearOTPInput,
  pauseTimer,
  continueTimer,
  pickContact,
  pickContactMultiple: pickContacts,
  takePhoto: takePhotoOnAndroid,
  choosePhoto,
  openListView,
  openProviderIOS(params: { categoryCode: string }, done?: (answer: unknown) => void) {
    if (!params?.categoryCode) return log("CategoryCode null.");
    callNative("AppPlugin", "openProviderSelection", [params], (answer) => done?.(isEmpty(answer) ? null : answer));
  },
  switchToNative,
  callScreenNative: openNativeScreen,
  callChildrenScreen: openCurrentSystemScreen,
  payCreditCard: openCardRepayment,
  userGuide: openNativeGuide,
  loadFavourite: reloadFavourites,
  browserView: openInAppBrowser,
  gotoMap: openMapOnAndroid,
  TransHistory: pickEarlierTransaction,
};

export const DeviceHelper = {
  isAndroid: device.isAndroid,
  isIOS: device.isIOS,
  isPreview: device.isPreview,
  isLowerDevice,
};

export const NativeDevice = {
  getScreenSize: device.askScreenSize,
  getScreenDisplaySize: device.askKeyboardHeight,
  closeKeyBoard: closeKeyboard,
  showKeyBoard: openKeyboard,
};

export const PhotoViewer = { show: device.PhotoViewer.show };
export const BrowserView = { open: device.BrowserView.open, openFacebook: device.BrowserView.openFacebook };

/** Brings the page in front of native's screen. */
export const switchToHybrid = (done?: () => void): void =>
  device.askIfNativeInFront((nativeInFront) => bringPageToFront(nativeInFront, done));

/** Returns the name of a system that is too old for some effects, Android before 4.4 or iOS before 7, else false. */
function isLowerDevice(): "ANDROID_LOWER" | "IOS_LOWER" | false {
  const [major = Number.NaN, minor = 0] = (deviceInfo()?.version ?? "").split(".").map((part) => Number.parseInt(part, 10));
  if (device.isAndroid() && (major < 4 || (major === 4 && minor < 4))) return "ANDROID_LOWER";
  return device.isIOS() && major <= 6 ? "IOS_LOWER" : false;
}
