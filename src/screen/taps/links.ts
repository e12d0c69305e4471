import { isIOS, isPreview } from "../../native/device.ts";
import { openInAppBrowser, openMapOnAndroid } from "../../native/screens.ts";
import { callNative } from "../../platform/host.ts";
import { find, findIn, type SelectorOrElement } from "../elements.ts";
import { bindClick, hasTapHandler } from "./taps.ts";

/** Makes links out of the app, from now on, open in the in-app browser or the phone's. In the web view, their pages could call native. */
export function startLinks(): void {
  addEventListener("click", preventNavigation, { capture: true });
  document.addEventListener("click", openPlainLink);
}

/**
 * Makes a tap on each `a[link-href]` open that web address. If its host begins with "www", it opens in the phone's browser, unless the link
 * has `target="_blank"`. All others open in the in-app browser. Without a page, binds the whole document.
 */
export function bindLinks(page?: SelectorOrElement): void {
  bindClick(findIn(page, 'a[link-href^="http"]'), (link) => {
    openLink(link.getAttribute("link-href") ?? "", link.getAttribute("target"), link.dataset.title);
  });
}

/** Opens an address outside this app, in the phone's browser or in the app that the address belongs to. */
export const openOutside = (address: string): void =>
  callNative("Platform", "openAddress", [address], undefined, () => {
    if (isPreview()) window.open(address, "_blank", "noopener");
    else openInAppBrowser({ url: address });
  });

/** Opens native's map of branches and cash machines. */
export function openBranchMap(): void {
  if (isIOS()) callNative("AppPlugin", "showPlace");
  else openMapOnAndroid();
}

/** Addresses that open in the phone's browser, unless their link has the target "_blank". All others open inside the app. */
const WWW = /^https?:\/\/www/;
/** True for an address that begins with http or https. */
export const isWebAddress = (address: string) => /^https?:\/\//i.test(address);
/** True for an https address, whose content can't be changed on the way. */
export const isHttps = (address: string) => /^https:\/\//i.test(address);

/** Returns the tapped link if it leads out of the app. Links that begin with "#" lead to pages of the app. */
const tappedOutsideLink = ({ target }: Event): HTMLElement | undefined =>
  find(target instanceof Element ? target.closest('a[href]:not([href^="#"])') : null)[0];

const addressOf = (link: HTMLElement) => link.getAttribute("href")?.trim() ?? "";

function preventNavigation(event: Event): void {
  const link = tappedOutsideLink(event);
  if (link && !/^(tel|mailto):/i.test(addressOf(link))) event.preventDefault();
}

function openPlainLink(event: Event): void {
  const link = tappedOutsideLink(event);
  // Links with their own tap handler have been handled already
  if (link && !hasTapHandler(link)) openLink(addressOf(link));
}

/** Opens a web address in a browser. Ignores others, such as scripts. Only links in the app's own texts have a title. */
function openLink(address: string, target?: string | null, title?: string): void {
  if (!isWebAddress(address)) return;
  if (WWW.test(address) && target !== "_blank") openOutside(address);
  else openInAppBrowser({ url: address, title });
}
