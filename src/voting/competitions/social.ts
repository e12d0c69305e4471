import { type Safe, safe } from "../../core/markup.ts";
import { BrowserView } from "../../native/device.ts";
import { findIn, type Ref } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";

/** Returns a button for the competition's page in the social network, or false if it has none. */
export const socialButton = (link = ""): Safe | false =>
  link !== "" &&
  safe`<button type="button" class="i i-share social" data-url="${link}" aria-label="${say("Trang của sự kiện", "The event's own page")}"></button>`;

/** Binds the buttons and links to the social network. The bank's texts may also hold such links. */
export function bindSocialButtons(within: Ref): void {
  bindClick(findIn(within, ".social, .fb-link"), ({ dataset: { url = "" } }) => {
    if (/^https?:\/\//i.test(url)) BrowserView.openFacebook(url);
    else popUp(say("Liên kết không hợp lệ", "This link isn't valid"));
  });
}
