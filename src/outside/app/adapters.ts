import { isAndroid, isIOS } from "../../native/device.ts";
import { loadJson } from "../../native/files.ts";
import { callNative } from "../../platform/host.ts";

/** Runs `ok` with the names of the bank's adapters, but only on an iPhone. On Android, it reads a file that the app doesn't have. */
export function getAdapter(ok?: (names: unknown) => void, fail?: (error: unknown) => void): void {
  if (isIOS()) callNative("AppPlugin", "getAdapters", [], ok, fail);
  else if (isAndroid()) loadJson("app-setting/adapters").then(ok, () => {});
}
