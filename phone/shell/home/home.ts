/*
 * Draws native's home screen from the phone's state, as a `main` for the open tab above a `nav`
 * with the tab buttons. A tap on a tab only stores its number in `phone.tab` and asks for a
 * refresh, so the state is the one source of what is shown. The home tab puts the greeting first,
 * then the balance or an invitation to sign in, then a tile for each service.
 */
import type { Phone } from "../../phone.ts";
import { el, icon } from "../element.ts";
import { searchServices } from "./catalogue.ts";
import { openSignIn } from "./login.ts";
import { openPage, openService } from "./openPage.ts";
import { SERVICES, type ServiceTile } from "./services.ts";
import { makeContactsTab, makePlacesTab, makePromotionsTab, makeSettingsTab } from "./tabs.ts";

/**
 * A row's position is its tab number. The handover actions open 1 for places and 4 for settings,
 * so moving a row changes what they show. `makeHomeTab` can be named here before its code because
 * function declarations are hoisted; a `const` would throw.
 */
const TABS = [
  { vi: "Trang chủ", en: "Home", icon: "ic_footer_home", draw: makeHomeTab },
  { vi: "Địa điểm", en: "Location", icon: "ic_footer_location", draw: makePlacesTab },
  { vi: "Khuyến mại", en: "Promotion", icon: "ic_footer_promotion", draw: makePromotionsTab },
  { vi: "Danh bạ", en: "Contacts", icon: "ic_footer_contact", draw: makeContactsTab },
  { vi: "Cài đặt", en: "Settings", icon: "ic_footer_setting", draw: makeSettingsTab },
];

/** Draws native's home screen into an element, with the open tab and the buttons of all tabs. */
export function drawHome(phone: Phone, container: HTMLElement): void {
  // The page can set the number through `MainHomePlugin.open`, so one without a row, such as 7,
  // falls back to the home tab.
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
  // If the same tab is drawn again, its element stays, and so does the place that it is scrolled to
  if (container.dataset.tab !== String(phone.tab)) container.replaceChildren(el("main"), tabs);
  else container.lastElementChild?.replaceWith(tabs);
  // This has to come after the comparison above. On the first drawing it is still undefined, which
  // differs from "0", so `main` and the buttons get made.
  container.dataset.tab = String(phone.tab);
  container.firstElementChild?.replaceChildren(...(tab?.draw(phone) ?? []));
}

function makeHomeTab(phone: Phone): Node[] {
  return [
    makeGreeting(phone),
    phone.customer ? makeBalance(phone) : makeInvitation(phone),
    ...SERVICES.flatMap(({ vi, en, services }) => [
      el("h2", {}, phone.say(vi, en)),
      el("div", { class: "tiles" }, ...services.map((service) => makeTile(phone, service))),
    ]),
  ];
}

function makeGreeting(phone: Phone): HTMLElement {
  const { unread } = phone;
  // The label has the full number, while the visible count stops at 99: with 120 unread it says
  // "Notifications: 120" and the bell shows "99+".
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

/**
 * The "en" format groups digits with commas in both languages, so 1250000 in the wallet reads
 * "1,250,000 đ" in Vietnamese.
 */
const makeBalance = (phone: Phone) =>
  el(
    "section",
    { class: "balance" },
    phone.say("Số dư ví Pennivo", "Pennivo wallet balance"),
    el("b", {}, `${(phone.customer?.balances.wallet ?? 0).toLocaleString("en")} ${phone.say("đ", "d")}`),
  );

const makeInvitation = (phone: Phone) =>
  el(
    "section",
    { class: "balance" },
    phone.say("Đăng nhập để xem số dư và thanh toán", "Sign in to see your balance and to pay"),
    el("button", { onclick: () => openSignIn(phone) }, phone.say("Đăng nhập", "Sign in")),
  );

const makeTile = (phone: Phone, service: ServiceTile) =>
  el(
    "button",
    { onclick: () => openService(phone, service) },
    el("span", { class: `drawing ${service.tint ?? ""}` }, icon(service.icon)),
    phone.say(service.vi, service.en),
  );
