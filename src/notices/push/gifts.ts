import { isNativeShow } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { getText } from "../../texts/texts.ts";
import { giftCard } from "./giftCard.ts";
import { type Push, showPush } from "./message.ts";

// A gift shows itself, whatever the customer is looking at

/** Native's own card. */
export const showNativeGift = ({ content }: Push): void => callNative("AppPlugin", "giftDialog", [{ payload: content }]);

/** The app's card, whose button opens the gift. It can't lie over native's screens. */
export function showGiftCard(push: Push, open: () => void): void {
  isNativeShow((nativeInFront) => {
    if (nativeInFront) showPush(push, { label: getText("alert.btn_detail"), go: open });
    else giftCard.show(push.content, { handler: open });
  });
}
