import { PARTNERS } from "../../../src/core/constants.ts";
import type { WindowEvent } from "../../../src/platform/messages.ts";
import { SHOPS, type Shop, signOrder } from "../../bank/wallet/shops.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type Layer, makeTitleBar, openLayer } from "./layers.ts";

/** Milliseconds that a shop's page takes to load. */
const LOADING_TIME = 50;

/** Opens a browser window and reports its events by `onEvent`. Only the shops that take payments from the wallet have pages. */
export function openShopWindow(phone: Phone, firstUrl: string, onEvent: (event: WindowEvent) => void): Layer {
  const page = el("div", { class: "form" });
  const address = el("p", { class: "address" });
  const go = (url: string) => {
    address.textContent = url;
    page.replaceChildren();
    onEvent({ event: "loadstart", url });
    phone.later(LOADING_TIME, () => {
      // The app may have closed the window meanwhile
      if (!page.isConnected) return;
      page.replaceChildren(...makeShopPage(phone, url, go));
      onEvent({ event: "loadstop", url });
      phone.announceChange();
    });
  };
  const name = phone.say("Cửa hàng", "Shop");
  const layer = openLayer(phone, { kind: "screen", name }, (close) => [makeTitleBar(phone, name, close), address, page]);
  layer.closed.then(() => onEvent({ event: "exit" }));
  go(firstUrl);
  return layer;
}

/** Makes a shop's page, with its orders or with its thanks after a payment. */
function makeShopPage(phone: Phone, url: string, go: (url: string) => void): Node[] {
  const button = (label: string, target: string) => el("button", { class: "main", onclick: () => go(target) }, label);
  const shop = SHOPS.find(({ site }) => url.startsWith(site));
  if (!shop) return [el("p", {}, phone.say("Không có trang này.", "There is no such page."))];
  if (url === shop.returnTo) {
    const thanks = phone.say("Thanh toán thành công. Cảm ơn Quý khách!", "Payment successful. Thank you!");
    const root = PARTNERS.shoppingAddress.replace("/buoc-2", "");
    return [el("p", {}, thanks), button(phone.say("Về trang mua sắm", "Back to the shops"), root)];
  }
  const pay = phone.say("Trả bằng ví", "Pay by wallet");
  return shop.orders.flatMap((order) => [
    el("p", {}, `${order.orderDesc}: ${order.totalAmount.toLocaleString("en")} ${phone.say("đ", "d")}`),
    button(`${pay}: ${order.orderNo}`, makePaymentUrl(shop, order)),
  ]);
}

/** Returns the address that a shop opens to have the app pay an order. */
const makePaymentUrl = (shop: Shop, order: Shop["orders"][number]): string =>
  `${shop.site}?${Object.entries(signOrder(shop, order))
    .map((pair) => pair.join("="))
    .join("&")}`;
