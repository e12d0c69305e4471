import { state } from "../../core/state.ts";
import { isAndroid, isIOS, PhotoViewer } from "../../native/device.ts";
import { browserView, gotoMap } from "../../native/plugins.ts";
import { callNative } from "../../platform/host.ts";
import { findText } from "../../texts/texts.ts";
import { findIn } from "../elements.ts";
import { popUp } from "../layers/dialogs.ts";
import { bindClick } from "./taps.ts";

/** Opens outside links in a browser: those written as `link-href` inside the page, and every plain link of the document. */
export function setEventExternalLink(pageId?: string): void {
  document.addEventListener("click", onPlainLink);
  bindClick(findIn(pageId, 'a[link-href^="http"]'), (link) => {
    const name = link.dataset.translation ? link.innerHTML.trim() : "";
    openLink(link.getAttribute("link-href") ?? "", link.dataset.title || name, link.getAttribute("target"));
  });
}

/** Opens the pictures that links name in the photo viewer. */
export function setEventOpenImagesInBrowser(pageId?: string): void {
  bindClick(findIn(pageId, 'a[target="_blank"]:is([img-href^="images"], [data-file-src])'), (link) => {
    const address = link.getAttribute("img-href");
    if (!address) popUp(String(findText("n.incorrect_image_source", "")));
    else if (/^https?:/.test(address) || isAndroid()) PhotoViewer.show(address);
    else if (!hasScheme(address)) openWindow(address, "_blank", "Quay lại");
  });
}

/** Opens an address in the in-app browser, unless it belongs in the system's. */
export function openExternalUrl(address: string): void {
  if (isWeb(address) && !WWW.test(address)) browserView({ url: address });
}

/** Native's map of branches and transaction offices. */
export function openMapNative(): void {
  if (state.ENVIRONMENT === "IOS") callNative("AppPlugin", "showPlace");
  else gotoMap();
}

/** Addresses that begin so open in the system's browser; all others inside the app. */
const WWW = /^https?:\/\/www/;
const isWeb = (address: string) => /^https?:\/\//i.test(address);
const hasScheme = (address: string) => /^\s*[a-z][a-z\d+.-]*:/i.test(address);

function onPlainLink(event: Event): void {
  const link = event.target;
  // A link with a tap handler of its own has been handled by now
  if (event.defaultPrevented || !(link instanceof HTMLAnchorElement)) return;
  const address = link.getAttribute("href")?.trim();
  if (!address || /^(#|tel:|mailto:|ftp:|file:|intent:)/i.test(address)) return;
  event.preventDefault();
  openLink(address, link.title);
}

/** What is no web address, such as a script, is not opened at all. */
function openLink(address: string, title: string, target?: string | null): void {
  if (!isWeb(address)) return;
  if (WWW.test(address)) openWindow(address, target || "_system", "Thoát");
  else browserView({ url: address, title });
}

function openWindow(address: string, target: string, closeLabel: string): void {
  const options = `location=${isIOS() ? "no" : "yes"},EnableViewPortScale=yes,clearsessioncache=yes`;
  state.browser = window.open(address, target, `${options},closebuttoncaption=${closeLabel}`);
}
