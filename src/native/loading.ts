import { callNative } from "../platform/host.ts";
import { isPhone } from "./device.ts";

// The loading indicator. Whether something is waited for is known in screen/place/waiting alone

export function showLoading(): void {
  if (!isPhone()) return;
  callNative("LoadingPlugin", "show");
}

export function hideLoading(done?: () => void): void {
  if (!isPhone()) return;
  callNative("LoadingPlugin", "hide", [], () => done?.());
}
