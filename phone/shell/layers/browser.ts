import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import type { ShellPart } from "../plugin.ts";
import { makeTitleBar, openLayer } from "./layers.ts";

/** Native's actions that open web pages, pictures and downloads. */
export const browser = (phone: Phone) =>
  ({
    BrowserPlugin: { open: ([{ url, title }]) => openBrowser(phone, url, title) },
    BrowserView: { open: ([url, title]) => openBrowser(phone, url, title) },
    ApplicationPlugin: {
      facebook: ([url]) => openBrowser(phone, url),
      openURL: (urls) => openBrowser(phone, urls.find((url) => url.startsWith("http")) ?? ""),
    },
    PhotoViewer: {
      show: ([url, title]) => {
        const name = title || phone.say("Ảnh", "Picture");
        openLayer(phone, { kind: "screen", name }, (close) => [
          makeTitleBar(phone, name, close),
          el("img", { class: "photo", src: url, alt: name }),
        ]);
      },
    },
    DownloadPlugin: {
      // The saved file has another address than the picture
      downloadImage: ([{ imageUrl }]) => ({ downloadedPath: `${imageUrl}#file`, imageUrl }),
    },
  }) satisfies ShellPart;

/**
 * Opens an address in the app's browser. It shows the address alone, with a link for the real browser, as most sites refuse to be
 * shown inside another page.
 */
export function openBrowser(phone: Phone, url: string, title = ""): void {
  const name = title || phone.say("Trình duyệt", "Browser");
  const safe = /^https?:\/\//i.test(url);
  openLayer(phone, { kind: "screen", name }, (close) => [
    makeTitleBar(phone, name, close),
    el("p", { class: "address" }, url),
    el(
      "div",
      { class: "form" },
      el("p", {}, phone.say("Trang này mở trong trình duyệt của ứng dụng.", "This page opens in the app's browser.")),
      safe
        ? el("a", { href: url, target: "_blank", rel: "noopener" }, phone.say("Mở trong thẻ mới", "Open in a new tab"))
        : undefined,
    ),
  ]);
}
