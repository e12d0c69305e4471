import { UPDATE_APP_URL_ANDROID, UPDATE_APP_URL_IOS } from "../../core/constants.ts";
import { isString } from "../../core/values.ts";
import { getAppVersion, isAndroid, isIOS } from "../../native/device.ts";
import { simpleDialog } from "../../screen/layers/dialogs.ts";
import { openOutside } from "../../screen/taps/links.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Push } from "./message.ts";

/** Whether only a newer version of the app can show what it is about. */
export function isTooNew({ about }: Push): boolean {
  const least = isAndroid() ? about("min_android") : isIOS() ? about("min_ios") : "";
  return Boolean(least) && compareVersion(getAppVersion(), least) === -1;
}

/** In place of the push's own dialog. */
export function offerUpdate({ message }: Push): void {
  const then = say(
    "(Vui lòng nâng cấp ứng dụng Moravo lên phiên bản mới nhất, sau đó truy cập Chuông để xem chi tiết)",
    "(Please update the Moravo app to its newest version, then tap the bell to read more)",
  );
  simpleDialog(getText("common.notice"), `${message} ${then}`.trim(), [
    later(),
    { text: say("Cập nhật", "Update"), handler: openStore },
  ]);
}

/** A push about the new version itself. */
export function offerNewVersion({ title, message }: Push): void {
  const text = say("Ứng dụng Moravo đã có phiên bản mới.", "There is a new version of the Moravo app.");
  simpleDialog(title || say("Thông Báo", "Notice"), message || text, [
    later(),
    { text: say("Cập nhật ngay", "Update now"), handler: openStore },
  ]);
}

const later = () => ({ text: say("Để sau", "Later") });

const openStore = (): void => openOutside(isIOS() ? UPDATE_APP_URL_IOS : UPDATE_APP_URL_ANDROID);

/** Compares two versions part by part as numbers: -1 when the first is the older one, 0 when they are the same, else 1. Of two that begin alike the shorter is the smaller. False for what is no text. */
export function compareVersion(one: unknown, other: unknown): number | false {
  if (!isString(one) || !isString(other)) return false;
  const [parts, others] = [one, other].map((version) => version.split(".").map((part) => Number.parseInt(part, 10)));
  if (!parts || !others) return false;
  const lengths = [parts.length, others.length];
  const pairs = parts.slice(0, others.length).map((part, i) => [part, others[i] ?? Number.NaN]);
  // A part that is no number decides nothing
  const [a = 0, b = 0] = [...pairs, lengths].find(([x = 0, y = 0]) => x > y || x < y) ?? [];
  return Math.sign(a - b);
}
