import { SETTING } from "../../../src/core/constants.ts";
import type { WindowEvent } from "../../../src/platform/messages.ts";
import { SHOPS, type Shop, sealed } from "../../bank/wallet/shops.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type Layer, openLayer, titled } from "./layers.ts";

const LOADS_IN = 50;

/** A window of the app's browser. Of the web there are only the shops that take the wallet. */
export function openShopWindow(phone: Phone, first: string, say: (event: WindowEvent) => void): Layer {
  const page = el("div", { class: "form" });
  const address = el("p", { class: "address" });
  const go = (url: string) => {
    address.textContent = url;
    page.replaceChildren();
    say({ event: "loadstart", url });
    phone.later(LOADS_IN, () => {
      // The app may have closed the window meanwhile
      if (!page.isConnected) return;
      page.replaceChildren(...contentOf(phone, url, go));
      say({ event: "loadstop", url });
      phone.stirred();
    });
  };
  const name = phone.say("Cửa hàng", "Shop");
  const layer = openLayer(phone, { kind: "screen", name }, (close) => [titled(phone, name, close), address, page]);
  layer.closed.then(() => say({ event: "exit" }));
  go(first);
  return layer;
}

function contentOf(phone: Phone, url: string, go: (url: string) => void): Node[] {
  const button = (label: string, target: string) => el("button", { class: "main", onclick: () => go(target) }, label);
  const shop = SHOPS.find(({ site }) => url.startsWith(site));
  if (!shop) return [el("p", {}, phone.say("Không có trang này.", "There is no such page."))];
  if (url === shop.returnTo) {
    const thanks = phone.say("Thanh toán thành công. Cảm ơn Quý khách!", "Payment successful. Thank you!");
    const root = SETTING.merchantDomain.replace("/buoc-2", "");
    return [el("p", {}, thanks), button(phone.say("Về trang mua sắm", "Back to the shops"), root)];
  }
  const pay = phone.say("Trả bằng ví", "Pay by wallet");
  return shop.orders.flatMap((order) => [
    el("p", {}, `${order.orderDesc}: ${order.totalAmount.toLocaleString("en")} ${phone.say("đ", "d")}`),
    button(`${pay}: ${order.orderNo}`, handBack(shop, order)),
  ]);
}

const handBack = (shop: Shop, order: Shop["orders"][number]): string =>
  `${shop.site}?${Object.entries(sealed(shop, order))
    .map((pair) => pair.join("="))
    .join("&")}`;
