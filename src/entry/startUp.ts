import { log } from "../core/log.ts";
import { isObject, sleep } from "../core/values.ts";
import { setAdapterNames } from "../native/adapters.ts";
import { getChannelCode, isIOS, loadPhoneInfo, tellNativePageIsReady } from "../native/device.ts";
import { preloadViews } from "../native/files.ts";
import { closeLeftoverOTP } from "../native/otpScreen.ts";
import { fetchAdapterNames } from "../native/storedData.ts";
import { prepareDocumentPages } from "../platform/documentPages.ts";
import { deviceInfo, environment, hideSplash, onDeviceEvent, onNativeCall, setAdapterHeader } from "../platform/host.ts";
import { listenToKeyboard } from "../screen/fields/keyboard.ts";
import { onBackKey } from "../screen/pages/back.ts";
import { preloadHeaderAndFooter } from "../screen/pages/fragments.ts";
import { askNativeForLanguage, loadRemainingTexts, loadStartTexts, resetTexts } from "../texts/texts.ts";
import { APP } from "./features.ts";
import { runNativeCall } from "./nativeCalls.ts";
import { preloadAllFeatures, preloadFeature } from "./onDemand.ts";

const ENVIRONMENTS = { ANDROID: "ANDROID", IPHONE: "IOS", IPAD: "IOS", PREVIEW: "PREVIEW" } as const;

/** Starts to handle native's calls and events, and to load the texts. Once they are loaded, native is told that the page is ready. */
export function startWithNative(): void {
  onNativeCall("ExecJSHandler", runNativeCall);
  for (const event of ["connected", "disconnected"] as const) onDeviceEvent(event, () => log(event));
  onDeviceEvent("deviceready", onDeviceReady);
  onDeviceEvent("backbutton", onBackKey);
  addEventListener("devicemotion", (event) => event.preventDefault());

  loadPhoneInfo();
  closeLeftoverOTP();
  loadTexts();
  fetchAdapterNames(takeAdapters);
  const where = environment();
  setAdapterHeader("pn-environment", where && ENVIRONMENTS[where]);
  setAdapterHeader("pn-channel-code", getChannelCode());
  log("device", deviceInfo());
  if (where !== "PREVIEW") listenToKeyboard();
}

/** Loads the texts, then tells native that it may call the page. After that, preloads code and views. */
async function loadTexts(): Promise<void> {
  resetTexts();
  await loadStartTexts(await askNativeForLanguage());
  tellNativePageIsReady();
  // The customer can't tap yet: time enough to load what every service needs
  loadRemainingTexts().catch(console.error);
  preloadFeature(APP);
  preloadHeaderAndFooter();
  await sleep(500);
  hideSplash();
  prepareDocumentPages();
  await preloadViews();
  await preloadAllFeatures();
}

function takeAdapters(names: unknown): void {
  if (!isObject(names)) return console.error("Thông tin adapter không đúng định dạng!");
  setAdapterNames(names);
  log("adapters", names);
}

function onDeviceReady(): void {
  for (const event of ["online", "resume"] as const) onDeviceEvent(event, () => log(event));
  if (isIOS()) log("resume");
}
