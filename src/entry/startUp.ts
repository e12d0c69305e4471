import { log } from "../core/log.ts";
import { isObject, timeout } from "../core/values.ts";
import { takeAdapterNames } from "../native/adapters.ts";
import { getChannelCode, isIOS, loadPhoneFacts, noticeWlCommonInitSuccess } from "../native/device.ts";
import { fetchViews } from "../native/files.ts";
import { closeLeftoverOTP } from "../native/otpScreen.ts";
import { fetchAdapterNames } from "../native/storedData.ts";
import { prepareDocumentPages } from "../platform/frame.ts";
import { deviceFacts, environment, hideSplash, onDeviceEvent, onNativeCall, setGlobalHeader } from "../platform/host.ts";
import { listenToKeyboard } from "../screen/fields/keyboard.ts";
import { onBackKey } from "../screen/pages/back.ts";
import { fetchFragments } from "../screen/pages/fragments.ts";
import { getCurrentLanguage, init, loadAllTexts, loadLocalizationFromFile } from "../texts/texts.ts";
import { APP } from "./features.ts";
import { runNativeCall } from "./nativeCalls.ts";
import { fetchAllFeatures, fetchFeature } from "./onDemand.ts";

const ENVIRONMENTS = { ANDROID: "ANDROID", IPHONE: "IOS", IPAD: "IOS", PREVIEW: "PREVIEW" } as const;

/** Starts the work with native: gathers facts of the phone, takes native's calls and loads the texts. Waits for none of the answers. */
export function startUp(): void {
  onNativeCall("ExecJSHandler", runNativeCall);
  for (const event of ["connected", "disconnected"] as const) onDeviceEvent(event, () => log(event));
  onDeviceEvent("deviceready", onDeviceReady);
  onDeviceEvent("backbutton", onBackKey);
  addEventListener("devicemotion", (event) => event.preventDefault());

  loadPhoneFacts();
  closeLeftoverOTP();
  loadTexts();
  fetchAdapterNames(takeAdapters);
  const where = environment();
  setGlobalHeader("pn-environment", where && ENVIRONMENTS[where]);
  setGlobalHeader("pn-channel-code", getChannelCode());
  log("device", deviceFacts());
  if (where !== "PREVIEW") listenToKeyboard();
}

/** Loads the texts, then tells native that it may call the page. After that, loads code and views ahead. */
async function loadTexts(): Promise<void> {
  init();
  await loadLocalizationFromFile(await getCurrentLanguage());
  noticeWlCommonInitSuccess();
  // The customer can't tap yet: time enough to load what every service needs
  loadAllTexts().catch(console.error);
  fetchFeature(APP);
  fetchFragments();
  await timeout(500);
  hideSplash();
  prepareDocumentPages();
  await fetchViews();
  await fetchAllFeatures();
}

function takeAdapters(names: unknown): void {
  if (!isObject(names)) return console.error("Thông tin adapter không đúng định dạng!");
  takeAdapterNames(names);
  log("adapters", names);
}

function onDeviceReady(): void {
  for (const event of ["online", "resume"] as const) onDeviceEvent(event, () => log(event));
  if (isIOS()) log("resume");
}
