import { callNative } from "../platform/host.ts";
import { isPhone } from "./device.ts";

/** Shows native's loading indicator. Only `screen/place/waiting` calls this. All other code uses `startWaiting`. */
export function showLoading(): void {
  if (!isPhone()) return;
  callNative("LoadingPlugin", "show");
}

/** Hides native's loading indicator, then runs `done`. In a browser, `done` never runs. Only `screen/place/waiting` calls this. */
export function hideLoading(done?: () => void): void {
  if (!isPhone()) return;
  callNative("LoadingPlugin", "hide", [], () => done?.());
}
