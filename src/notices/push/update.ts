import { UPDATE_APP_URL_ANDROID, UPDATE_APP_URL_IOS } from "../../core/constants.ts";
import { isString } from "../../core/values.ts";
import { getAppVersion, isAndroid, isIOS } from "../../native/device.ts";
import { simpleDialog } from "../../screen/layers/dialogs.ts";
import { openOutside } from "../../screen/taps/links.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Push } from "./message.ts";

/** True when only a newer version of the app can show what a push is about. */
export function needsNewerApp({ about }: Push): boolean {
  const least = isAndroid() ? about("min_android") : isIOS() ? about("min_ios") : "";
  return Boolean(least) && compareVersion(getAppVersion(), least) === -1;
}

/** Shows the message of a push that needs a newer version of the app, with a button to update it. */
export function showUpdateRequest({ message }: Push): void {
  const then = say(
    "(Vui lòng nâng cấp ứng dụng Moravo lên phiên bản mới nhất, sau đó truy cập Chuông để xem chi tiết)",
    "(Please update the Moravo app to its newest version, then tap the bell to read more)",
  );
  simpleDialog(getText("common.notice"), `${message} ${then}`.trim(), [
    laterButton(),
    { text: say("Cập nhật", "Update"), handler: openAppStore },
  ]);
}

/** Shows a push that announces a new version of the app, with a button to update it. */
export function showNewVersionPush({ title, message }: Push): void {
  const text = say("Ứng dụng Moravo đã có phiên bản mới.", "There is a new version of the Moravo app.");
  simpleDialog(title || say("Thông Báo", "Notice"), message || text, [
    laterButton(),
    { text: say("Cập nhật ngay", "Update now"), handler: openAppStore },
  ]);
}

const laterButton = () => ({ text: say("Để sau", "Later") });

const openAppStore = (): void => openOutside(isIOS() ? UPDATE_APP_URL_IOS : UPDATE_APP_URL_ANDROID);

/**
 * Compares two versions such as "1.10.2". Returns -1 when the first is older, 0 when they are the same, 1 when it is newer, and false when
 * one isn't a text. Of two that begin alike, the shorter is older.
 */
export function compareVersion(one: unknown, other: unknown): number | false {
  if (!isString(one) || !isString(other)) return false;
  const [parts, others] = [one, other].map((version) => version.split(".").map((part) => Number.parseInt(part, 10)));
  if (!parts || !others) return false;
  const lengths = [parts.length, others.length];
  const pairs = parts.slice(0, others.length).map((part, i) => [part, others[i] ?? Number.NaN]);
  // Parts that aren't numbers are skipped
  const [a = 0, b = 0] = [...pairs, lengths].find(([x = 0, y = 0]) => x > y || x < y) ?? [];
  return Math.sign(a - b);
}
