import { type SafeHtml, safe } from "../../core/markup.ts";
import { BrowserView } from "../../native/device.ts";
import { findIn, type SelectorOrElement } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";

/** Returns a button for the competition's page in a social network, or false if it has none. `bindSocialLinks` makes the button work. */
export const makeSocialButtonHtml = (link = ""): SafeHtml | false =>
  link !== "" &&
  safe`<button type="button" class="i i-share social" data-url="${link}" aria-label="${say("Trang của sự kiện", "The event's own page")}"></button>`;

/**
 * Binds the links to social networks inside an element: all with the class "social" and all with the class "fb-link".
 * A tap opens the address in the link's `data-url`.
 */
export function bindSocialLinks(within: SelectorOrElement): void {
  bindClick(findIn(within, ".social, .fb-link"), ({ dataset: { url = "" } }) => {
    if (/^https?:\/\//i.test(url)) BrowserView.openFacebook(url);
    else popUp(say("Liên kết không hợp lệ", "This link isn't valid"));
  });
}
