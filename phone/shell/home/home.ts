import type { Phone } from "../../phone.ts";
import { el, icon } from "../element.ts";
import { searchServices } from "./catalogue.ts";
import { openSignIn } from "./login.ts";
import { openPage, openService } from "./openPage.ts";
import { SERVICES, type ServiceTile } from "./services.ts";
import { contactsTab, placesTab, promotionsTab, settingsTab } from "./tabs.ts";

const TABS = [
  { vi: "Trang chủ", en: "Home", icon: "ic_footer_home", draw: homeTab },
  { vi: "Địa điểm", en: "Location", icon: "ic_footer_location", draw: placesTab },
  { vi: "Khuyến mại", en: "Promotion", icon: "ic_footer_promotion", draw: promotionsTab },
  { vi: "Danh bạ", en: "Contacts", icon: "ic_footer_contact", draw: contactsTab },
  { vi: "Cài đặt", en: "Settings", icon: "ic_footer_setting", draw: settingsTab },
];

/** Draws native's home screen into an element: the open tab, with the five tabs below it. */
export function drawHome(phone: Phone, into: HTMLElement): void {
  const tab = TABS[phone.tab] ?? TABS[0];
  const open = (index: number) => () => {
    phone.tab = index;
    phone.refresh();
  };
  const tabs = el(
    "nav",
    { "aria-label": phone.say("Thẻ", "Tabs") },
    ...TABS.map(({ vi, en, icon: drawing }, i) =>
      el("button", { "aria-current": i === phone.tab ? "page" : undefined, onclick: open(i) }, icon(drawing), phone.say(vi, en)),
    ),
  );
  // A tab that is drawn again keeps its element, and so stays scrolled to the same place
  if (into.dataset.tab !== String(phone.tab)) into.replaceChildren(el("main"), tabs);
  else into.lastElementChild?.replaceWith(tabs);
  into.dataset.tab = String(phone.tab);
  into.firstElementChild?.replaceChildren(...(tab?.draw(phone) ?? []));
}

function homeTab(phone: Phone): Node[] {
  return [
    greeting(phone),
    phone.customer ? balance(phone) : invitation(phone),
    ...SERVICES.flatMap(({ vi, en, services }) => [
      el("h2", {}, phone.say(vi, en)),
      el("div", { class: "tiles" }, ...services.map((service) => tile(phone, service))),
    ]),
  ];
}

function greeting(phone: Phone): HTMLElement {
  const { unread } = phone;
  const bell = phone.say("Thông báo", "Notifications") + (unread ? `: ${unread}` : "");
  return el(
    "div",
    { class: "greeting" },
    el("p", {}, phone.say("Xin chào", "Hello"), el("b", {}, phone.customer?.name ?? phone.say("Quý khách", "Guest"))),
    el(
      "button",
      { class: "round", "aria-label": phone.say("Tìm dịch vụ", "Find a service"), onclick: () => searchServices(phone) },
      icon("search"),
    ),
    el(
      "button",
      { class: "round", "aria-label": bell, onclick: () => openPage(phone, "RouteHelper.openRingPage") },
      icon("bell"),
      unread ? el("span", { class: "count" }, unread > 99 ? "99+" : String(unread)) : undefined,
    ),
  );
}

const balance = (phone: Phone) =>
  el(
    "section",
    { class: "balance" },
    phone.say("Số dư ví Pennivo", "Pennivo wallet balance"),
    el("b", {}, `${(phone.customer?.balances.wallet ?? 0).toLocaleString("en")} ${phone.say("đ", "d")}`),
  );

const invitation = (phone: Phone) =>
  el(
    "section",
    { class: "balance" },
    phone.say("Đăng nhập để xem số dư và thanh toán", "Sign in to see your balance and to pay"),
    el("button", { onclick: () => openSignIn(phone) }, phone.say("Đăng nhập", "Sign in")),
  );

const tile = (phone: Phone, service: ServiceTile) =>
  el(
    "button",
    { onclick: () => openService(phone, service) },
    el("span", { class: `drawing ${service.tint ?? ""}` }, icon(service.icon)),
    phone.say(service.vi, service.en),
  );
