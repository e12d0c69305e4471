import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import type { ShellPart } from "../plugin.ts";
import { makeTitleBar, openLayer } from "./layers.ts";

/** Makes native's actions that open web pages and pictures, and the one that downloads a picture. */
export const makeBrowserActions = (phone: Phone) =>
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
 * Opens a stand-in for the app's browser. It shows only the address and a link that opens it in a new tab, as most sites can't be shown
 * inside another page.
 */
export function openBrowser(phone: Phone, url: string, title = ""): void {
  const name = title || phone.say("Trình duyệt", "Browser");
  const isWebAddress = /^https?:\/\//i.test(url);
  openLayer(phone, { kind: "screen", name }, (close) => [
    makeTitleBar(phone, name, close),
    el("p", { class: "address" }, url),
    el(
      "div",
      { class: "form" },
      el("p", {}, phone.say("Trang này mở trong trình duyệt của ứng dụng.", "This page opens in the app's browser.")),
      isWebAddress
        ? el("a", { href: url, target: "_blank", rel: "noopener" }, phone.say("Mở trong thẻ mới", "Open in a new tab"))
        : undefined,
    ),
  ]);
}
