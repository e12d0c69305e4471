import { log } from "../core/log.ts";
import { isObject, timeout } from "../core/values.ts";
import { takeAdapterNames } from "../native/adapters.ts";
import { getChannelCode, isIOS, meetPhone, noticeWlCommonInitSuccess } from "../native/device.ts";
import { fetchViews } from "../native/files.ts";
import { getAdapter } from "../native/kept.ts";
import { closeLeftOTP } from "../native/otpScreen.ts";
import { warmUp } from "../platform/frame.ts";
import { deviceFacts, environment, hideSplash, onAction, onDevice, setGlobalHeader } from "../platform/host.ts";
import { handleKeyboardEvent } from "../screen/fields/keyboard.ts";
import { pressBack } from "../screen/pages/back.ts";
import { fetchFragments } from "../screen/pages/fragments.ts";
import { bringAllTexts, getCurrentLanguage, init, loadLocalizationFromFile } from "../texts/texts.ts";
import { APP } from "./features.ts";
import { takeNativeCall } from "./nativeCalls.ts";
import { bringAhead, fetchAhead } from "./onDemand.ts";

const ENVIRONMENTS = { ANDROID: "ANDROID", IPHONE: "IOS", IPAD: "IOS", PREVIEW: "PREVIEW" } as const;

/**
 * Native is there: gathers what it knows of the phone, opens the entry for its calls and loads the texts. Nothing waits for
 * an answer but the texts; whatever doesn't come keeps its first value.
 */
export function startUp(): void {
  onAction("ExecJSHandler", takeNativeCall);
  for (const event of ["connected", "disconnected"] as const) onDevice(event, () => log(event));
  onDevice("deviceready", onDeviceReady);
  onDevice("backbutton", pressBack);
  addEventListener("devicemotion", (event) => event.preventDefault());

  meetPhone();
  closeLeftOTP();
  loadTexts();
  getAdapter(takeAdapters);
  const where = environment();
  setGlobalHeader("pn-environment", where && ENVIRONMENTS[where]);
  setGlobalHeader("pn-channel-code", getChannelCode());
  log("device", deviceFacts());
  if (where !== "PREVIEW") handleKeyboardEvent();
}

/** Native calls into the page only after this has told it so. */
async function loadTexts(): Promise<void> {
  init();
  await loadLocalizationFromFile(await getCurrentLanguage());
  noticeWlCommonInitSuccess();
  // The time until the customer can tap is enough for what every service needs
  bringAllTexts().catch(console.error);
  bringAhead(APP);
  fetchFragments();
  await timeout(500);
  hideSplash();
  warmUp();
  await fetchViews();
  await fetchAhead();
}

function takeAdapters(names: unknown): void {
  if (!isObject(names)) return console.error("Thông tin adapter không đúng định dạng!");
  takeAdapterNames(names);
  log("adapters", names);
}

function onDeviceReady(): void {
  for (const event of ["online", "resume"] as const) onDevice(event, () => log(event));
  if (isIOS()) log("resume");
}
