import { isIOS, isPreview } from "../../native/device.ts";
import { browserView, gotoMap } from "../../native/screens.ts";
import { callNative } from "../../platform/host.ts";
import { find, findIn, type Ref } from "../elements.ts";
import { bindClick, hasTap } from "./taps.ts";

/**
 * Opens the plain links of the document in a browser. The web view itself never follows one, whatever becomes of the tap: a page
 * from outside would then stand before native's door. Only telephone and mail links are left to the shell.
 */
export function startLinks(): void {
  addEventListener("click", holdLink, { capture: true });
  document.addEventListener("click", openPlainLink);
}

/** Opens the links written as `link-href` in a browser, inside the page or in the whole document. */
export function bindLinks(page?: Ref): void {
  bindClick(findIn(page, 'a[link-href^="http"]'), (link) => {
    openLink(link.getAttribute("link-href") ?? "", link.getAttribute("target"), link.dataset.title);
  });
}

/**
 * Hands an address to the phone. The page opens no window for it: a web view opens one only after a tap, and by default with the
 * door to native for whatever stands there. A browser has no native, and no door.
 */
export const openOutside = (address: string): void =>
  callNative("Platform", "openAddress", [address], undefined, () => {
    if (isPreview()) window.open(address, "_blank", "noopener");
    else browserView({ url: address });
  });

/** Native's map of branches and transaction offices. */
export function openMapNative(): void {
  if (isIOS()) callNative("AppPlugin", "showPlace");
  else gotoMap();
}

/** Addresses that begin so open in the phone's browser; all others inside the app. */
const WWW = /^https?:\/\/www/;
export const isWeb = (address: string) => /^https?:\/\//i.test(address);
/** Nobody on the way can change what comes from there. */
export const isSecure = (address: string) => /^https:\/\//i.test(address);

/** The link that leads out of the app under this tap. Those that begin with "#" lead to its pages. */
const linkOut = ({ target }: Event): HTMLElement | undefined =>
  find(target instanceof Element ? target.closest('a[href]:not([href^="#"])') : null)[0];

const addressOf = (link: HTMLElement) => link.getAttribute("href")?.trim() ?? "";

function holdLink(event: Event): void {
  const link = linkOut(event);
  if (link && !/^(tel|mailto):/i.test(addressOf(link))) event.preventDefault();
}

function openPlainLink(event: Event): void {
  const link = linkOut(event);
  // One with a tap handler of its own has been handled by now
  if (link && !hasTap(link)) openLink(addressOf(link));
}

/** What is no web address, such as a script, is not opened at all. Only the app's own links have a title: see `core/markup`. */
function openLink(address: string, target?: string | null, title?: string): void {
  if (!isWeb(address)) return;
  if (WWW.test(address) && target !== "_blank") openOutside(address);
  else browserView({ url: address, title });
}
