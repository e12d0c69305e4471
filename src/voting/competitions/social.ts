import { type Safe, safe } from "../../core/markup.ts";
import { BrowserView } from "../../native/device.ts";
import { findIn, type Ref } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";

/** Leads to the page of a competition in the social network, if it has one. */
export const socialButton = (link = ""): Safe | false =>
  link !== "" &&
  safe`<button type="button" class="i i-share social" data-url="${link}" aria-label="${say("Trang của sự kiện", "The event's own page")}"></button>`;

/** The bank's texts may hold such links as well. */
export function bindSocialButtons(within: Ref): void {
  bindClick(findIn(within, ".social, .fb-link"), ({ dataset: { url = "" } }) => {
    if (/^https?:\/\//i.test(url)) BrowserView.openFacebook(url);
    else popUp(say("Liên kết không hợp lệ", "This link isn't valid"));
  });
}
