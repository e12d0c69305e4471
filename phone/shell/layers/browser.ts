import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import type { Part } from "../plugin.ts";
import { openLayer, titled } from "./layers.ts";

export const browser = (phone: Phone) =>
  ({
    BrowserPlugin: { open: ([{ url, title }]) => showAddress(phone, url, title) },
    BrowserView: { open: ([url, title]) => showAddress(phone, url, title) },
    ApplicationPlugin: {
      facebook: ([url]) => showAddress(phone, url),
      openURL: (urls) => showAddress(phone, urls.find((url) => url.startsWith("http")) ?? ""),
    },
    PhotoViewer: {
      show: ([url, title]) => {
        const name = title || phone.say("Ảnh", "Picture");
        openLayer(phone, { kind: "screen", name }, (close) => [
          titled(phone, name, close),
          el("img", { class: "photo", src: url, alt: name }),
        ]);
      },
    },
    DownloadPlugin: {
      // The file that the phone keeps has an address of its own
      downloadImage: ([{ imageUrl }]) => ({ downloadedPath: `${imageUrl}#file`, imageUrl }),
    },
  }) satisfies Part;

/** Most sites refuse to be shown inside another page: the phone shows where it would go, and the desk's browser can follow. */
export function showAddress(phone: Phone, url: string, title = ""): void {
  const name = title || phone.say("Trình duyệt", "Browser");
  const safe = /^https?:\/\//i.test(url);
  openLayer(phone, { kind: "screen", name }, (close) => [
    titled(phone, name, close),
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
