import { isIOS } from "../../native/device.ts";
import { browserView, gotoMap } from "../../native/screens.ts";
import { callNative } from "../../platform/host.ts";
import { getText } from "../../texts/texts.ts";
import { find, findIn } from "../elements.ts";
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
export function bindLinks(pageId?: string): void {
  bindClick(findIn(pageId, 'a[link-href^="http"]'), (link) => {
    openLink(link.getAttribute("link-href") ?? "", link.getAttribute("target"));
  });
}

/**
 * Opens one of the app's own addresses outside it. Native does so: after a button of its dialog the page has had no tap, and a web
 * view opens no window without one. A browser has no native, but a dialog in the page.
 */
export const openOutside = (address: string): void =>
  callNative("Platform", "openAddress", [address], undefined, () => openInSystem(address));

/** Native's map of branches and transaction offices. */
export function openMapNative(): void {
  if (isIOS()) callNative("AppPlugin", "showPlace");
  else gotoMap();
}

/** Addresses that begin so open in the system's browser; all others inside the app. */
const WWW = /^https?:\/\/www/;
const isWeb = (address: string) => /^https?:\/\//i.test(address);
/** Where money or a picture of the app's own is at stake, nobody on the way may change what comes. */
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

/** What is no web address, such as a script, is not opened at all. */
function openLink(address: string, target?: string | null): void {
  if (!isWeb(address)) return;
  // A new window of the web view's own could come with the door to native
  if (WWW.test(address) && target !== "_blank") openInSystem(address);
  else browserView({ url: address });
}

const openInSystem = (address: string) => openWindow(address, "_system", getText("common.exit"));

export function openWindow(address: string, target: string, closeLabel: string): void {
  const options = `location=${isIOS() ? "no" : "yes"},EnableViewPortScale=yes,clearsessioncache=yes`;
  window.open(address, target, `${options},closebuttoncaption=${closeLabel},noopener`);
}
