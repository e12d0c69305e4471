import type { Phone } from "../phone.ts";
import { showToast } from "./platform.ts";

const APPS: Record<string, [vi: string, en: string]> = { "tel:": ["Gọi", "Calling"], "mailto:": ["Viết thư cho", "Writing to"] };

/**
 * Keeps links from leading the web view to another page. For a phone number or a mail address, shows a short message in place of the
 * app that a real phone would open.
 */
export function interceptLinks(phone: Phone, page: Window): void {
  page.addEventListener("click", (event) => {
    const link = (event.target as Element | null)?.closest?.<HTMLAnchorElement>("a[href]");
    if (!link || event.defaultPrevented || link.getAttribute("href")?.startsWith("#")) return;
    event.preventDefault();
    const app = APPS[link.protocol];
    if (app) showToast(phone, `${phone.say(...app)} ${decodeURIComponent(link.pathname)}`);
  });
}
