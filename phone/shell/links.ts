import type { Phone } from "../phone.ts";
import { showToast } from "./platform.ts";

const APPS: Record<string, [vi: string, en: string]> = { "tel:": ["Gọi", "Calling"], "mailto:": ["Viết thư cho", "Writing to"] };

/**
 * No link that the page leaves to the shell leads its web view away: a number opens the dialler, an address for mail the mail app.
 * Followed by the browser that shows this phone, it would ask for such an app and take no more real taps.
 */
export function holdLinks(phone: Phone, page: Window): void {
  page.addEventListener("click", (event) => {
    const link = (event.target as Element | null)?.closest?.<HTMLAnchorElement>("a[href]");
    if (!link || event.defaultPrevented || link.getAttribute("href")?.startsWith("#")) return;
    event.preventDefault();
    const app = APPS[link.protocol];
    if (app) showToast(phone, `${phone.say(...app)} ${decodeURIComponent(link.pathname)}`);
  });
}
