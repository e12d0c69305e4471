import { isIOS, isPreview } from "../../native/device.ts";
import { browserView, gotoMap } from "../../native/screens.ts";
import { callNative } from "../../platform/host.ts";
import { find, findIn, type Ref } from "../elements.ts";
import { bindClick, hasTap } from "./taps.ts";

/**
 * Makes all links that lead out of the app open in a browser: the phone's or the app's own. The web view itself must never follow one, as
 * the page from outside could then call native. Telephone and mail links are left to the shell.
 */
export function startLinks(): void {
  addEventListener("click", preventNavigation, { capture: true });
  document.addEventListener("click", openPlainLink);
}

/** Makes elements with a `link-href` open it in a browser. Without a page, binds those of the whole document. */
export function bindLinks(page?: Ref): void {
  bindClick(findIn(page, 'a[link-href^="http"]'), (link) => {
    openLink(link.getAttribute("link-href") ?? "", link.getAttribute("target"), link.dataset.title);
  });
}

/**
 * Opens an address outside the app: in the phone's browser or the app that it belongs to. Native does it, since a window opened by the page
 * could call native itself.
 */
export const openOutside = (address: string): void =>
  callNative("Platform", "openAddress", [address], undefined, () => {
    if (isPreview()) window.open(address, "_blank", "noopener");
    else browserView({ url: address });
  });

/** Opens native's map of branches and cash machines. */
export function openMapNative(): void {
  if (isIOS()) callNative("AppPlugin", "showPlace");
  else gotoMap();
}

/** Addresses that open in the phone's browser, unless their link has the target "_blank". All others open inside the app. */
const WWW = /^https?:\/\/www/;
/** True for an address that begins with http or https. */
export const isWeb = (address: string) => /^https?:\/\//i.test(address);
/** True for an https address, whose content can't be changed on the way. */
export const isSecure = (address: string) => /^https:\/\//i.test(address);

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
  if (link && !hasTap(link)) openLink(addressOf(link));
}

/** Opens a web address in a browser. Ignores others, such as scripts. Only links in the app's own texts have a title. */
function openLink(address: string, target?: string | null, title?: string): void {
  if (!isWeb(address)) return;
  if (WWW.test(address) && target !== "_blank") openOutside(address);
  else browserView({ url: address, title });
}
