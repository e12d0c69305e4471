import { isAndroid, isIOS } from "../../native/device.ts";
import { loadJson } from "../../native/files.ts";
import { callNative } from "../../platform/host.ts";

/** The adapter names as each platform keeps them: iOS answers them, Android has them in a file beside the page. */
export function getAdapter(ok?: (names: unknown) => void, fail?: (error: unknown) => void): void {
  if (isIOS()) callNative("AppPlugin", "getAdapters", [], ok, fail);
  else if (isAndroid()) loadJson("app-setting/adapters").then(ok, () => {});
}
