import { UPDATE_APP_URL_ANDROID, UPDATE_APP_URL_IOS } from "../../core/constants.ts";
import { isString } from "../../core/values.ts";
import { getAppVersion, isAndroid, isIOS } from "../../native/device.ts";
import { openDialog } from "../../screen/layers/dialogs.ts";
import { openOutside } from "../../screen/taps/links.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Push } from "./message.ts";

/** True when this version of the app is too old to show what a push is about. */
export function needsNewerApp({ field }: Push): boolean {
  const minVersion = isAndroid() ? field("min_android") : isIOS() ? field("min_ios") : "";
  return Boolean(minVersion) && compareVersions(getAppVersion(), minVersion) === -1;
}

/** Shows a push for which this version of the app is too old, with a button that opens the app store. */
export function showUpdateRequest({ message }: Push): void {
  const then = say(
    "(Vui lòng nâng cấp ứng dụng Moravo lên phiên bản mới nhất, sau đó truy cập Chuông để xem chi tiết)",
    "(Please update the Moravo app to its newest version, then tap the bell to read more)",
  );
  openDialog(getText("common.notice"), `${message} ${then}`.trim(), [
    laterButton(),
    { text: say("Cập nhật", "Update"), handler: openAppStore },
  ]);
}

/** Shows a push that announces a new version of the app, with a button that opens the app store. */
export function showNewVersionPush({ title, message }: Push): void {
  const text = say("Ứng dụng Moravo đã có phiên bản mới.", "There is a new version of the Moravo app.");
  openDialog(title || say("Thông Báo", "Notice"), message || text, [
    laterButton(),
    { text: say("Cập nhật ngay", "Update now"), handler: openAppStore },
  ]);
}

const laterButton = () => ({ text: say("Để sau", "Later") });

const openAppStore = (): void => openOutside(isIOS() ? UPDATE_APP_URL_IOS : UPDATE_APP_URL_ANDROID);

/** Returns -1, 0 or 1 if the first version is older, equal or newer, and `false` if one isn't a string. "1.10" is older than "1.10.0". */
export function compareVersions(first: unknown, second: unknown): number | false {
  if (!isString(first) || !isString(second)) return false;
  const [parts, others] = [first, second].map((version) => version.split(".").map((part) => Number.parseInt(part, 10)));
  if (!parts || !others) return false;
  const lengths = [parts.length, others.length];
  const pairs = parts.slice(0, others.length).map((part, i) => [part, others[i] ?? Number.NaN]);
  // Parts that aren't numbers are skipped
  const [a = 0, b = 0] = [...pairs, lengths].find(([x = 0, y = 0]) => x > y || x < y) ?? [];
  return Math.sign(a - b);
}
