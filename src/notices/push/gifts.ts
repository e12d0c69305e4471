import { isNativeShow } from "../../native/device.ts";
import { activePage } from "../../platform/frame.ts";
import { callNative } from "../../platform/host.ts";
import { getText } from "../../texts/texts.ts";
import { giftCard } from "./giftCard.ts";
import { type Push, showPush } from "./message.ts";

// A gift shows itself. Over a service that the customer is using it comes only when they ask for it.

/** Native's own card. */
export function showNativeGift(push: Push): void {
  const open = () => callNative("AppPlugin", "giftDialog", [{ payload: push.content }]);
  isNativeShow((nativeInFront) => (nativeInFront || isAmongNotices() ? open() : offer(push, open)));
}

/** The app's card, whose button opens the gift. It can't lie over native's screens. */
export function showGiftCard(push: Push, open: () => void): void {
  isNativeShow((nativeInFront) =>
    !nativeInFront && isAmongNotices() ? giftCard.show(push.content, { handler: open }) : offer(push, open),
  );
}

const offer = (push: Push, go: () => void) => showPush(push, { label: getText("alert.btn_detail"), go });

const isAmongNotices = (): boolean => Boolean(activePage()?.matches("[id^=alert], #thankLXPage"));
