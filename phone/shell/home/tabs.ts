import type { Phone } from "../../phone.ts";
import { el, icon } from "../element.ts";
import { CONTACTS } from "../layers/contacts.ts";
import { openSignIn } from "./login.ts";
import { openPage } from "./openPage.ts";
import { openPasswordChange } from "./password.ts";

/** Returns the tab with branches and cash machines. */
export const placesTab = (phone: Phone): Node[] => [
  el("h1", {}, phone.say("Chi nhánh và máy rút tiền", "Branches and cash machines")),
  rows([
    ["bank", "Chi nhánh Vĩnh An", "18 phố Vĩnh An, Hà Nội"],
    ["bank", "Phòng giao dịch Cầu Mây", "204 đường Cầu Mây, Hà Nội"],
    ["card", "ATM Bến Sỏi", "Số 5 đường Bến Sỏi, Đà Nẵng"],
    ["bank", "Chi nhánh Gò Lau", "71 đường Gò Lau, TP. Hồ Chí Minh"],
  ]),
];

/** Returns the tab with promotions and the online shops. */
export const promotionsTab = (phone: Phone): Node[] => [
  el("h1", {}, phone.say("Khuyến mại", "Promotions")),
  rows([
    [
      "bolt",
      phone.say("Hoàn 20,000 đ tiền điện", "20,000 d back on electricity"),
      phone.say("Đến 31/01/2027", "Until 31/01/2027"),
    ],
    ["gift", phone.say("Tặng quà không mất phí", "Send gifts free of charge"), phone.say("Cả tháng 1", "All of January")],
  ]),
  links(phone, [["store", "Mua sắm online", "Online shops", "Merchant.start"]]),
];

/** Returns the tab with the phone's contacts. */
export const contactsTab = (phone: Phone): Node[] => [
  el("h1", {}, phone.say("Danh bạ", "Contacts")),
  links(phone, [
    [
      "book",
      "Danh bạ giao dịch",
      "Transaction contacts",
      "RouteHelper.openPaymentAuthorization",
      { categoryCode: "D_AUTO_PAYMENT" },
    ],
  ]),
  rows(CONTACTS.map((contact) => ["mobile", contact.localName, contact.phone])),
];

/** Returns the tab with settings, language and sign-out. */
export function settingsTab(phone: Phone): Node[] {
  const { customer } = phone;
  const language = (code: "vi" | "en", name: string) =>
    el("button", { "aria-pressed": phone.language === code, onclick: () => phone.call("changeCurrentLanguage", code) }, name);
  return [
    el("h1", {}, phone.say("Cài đặt", "Settings")),
    el(
      "div",
      { class: "choice", role: "group", "aria-label": "Ngôn ngữ / Language" },
      language("vi", "Tiếng Việt"),
      language("en", "English"),
    ),
    links(phone, [
      ["token", "Xác thực giao dịch", "Confirming payments", "RouteHelper.openSetupTransactionTypePage"],
      ["password", "Mật khẩu cài đặt", "Settings password", "PassSetting.startPage"],
      ["shield", "Mức xác thực", "Identification level", "AuthenAccount.startPage", {}],
      ["id", "Thông tin cá nhân", "Personal information", "RouteHelper.openPersonalInformationPage"],
      ["password", "Đổi mật khẩu", "Change password", () => (customer ? openPasswordChange(phone, customer) : openSignIn(phone))],
    ]),
    links(phone, [
      ["feedback", "Góp ý", "Feedback", "RouteHelper.gotoSendOpinionPage"],
      ["share", "Giới thiệu bạn bè", "Refer a friend", "RouteHelper.gotoSharePage", {}],
      ["support", "Liên hệ", "Contact", "RouteHelper.redirectContactPage"],
      ["info", "Giới thiệu ngân hàng", "About the bank", "RouteHelper.gotoIntroduceQVBPage"],
      ["info", "Giới thiệu Moravo", "About Moravo", "RouteHelper.gotoIntroduceMRVh"],
      ["guide", "Điều khoản sử dụng", "Terms of use", "RouteHelper.gotoTermUsePage"],
    ]),
    customer
      ? el("button", { class: "quiet", onclick: () => phone.call("loginOrLogout") }, phone.say("Đăng xuất", "Sign out"))
      : el("button", { class: "main", onclick: () => openSignIn(phone) }, phone.say("Đăng nhập", "Sign in")),
  ];
}

type Link = [drawing: string, vi: string, en: string, entry: string | (() => void), ...params: unknown[]];

/** Makes a list of screens without a tile: the page's open by the function's name, native's by a function. */
const links = (phone: Phone, all: Link[]) =>
  el(
    "ul",
    { class: "rows" },
    ...all.map(([drawing, vi, en, entry, ...params]) => {
      const open = typeof entry === "string" ? () => openPage(phone, entry, ...params) : entry;
      return el("li", {}, el("button", { onclick: open }, icon(drawing), phone.say(vi, en)));
    }),
  );

const rows = (all: [drawing: string, title: string, desc: string][]) =>
  el(
    "ul",
    { class: "rows" },
    ...all.map(([drawing, title, desc]) => el("li", {}, icon(drawing), el("span", {}, title, el("small", {}, desc)))),
  );
