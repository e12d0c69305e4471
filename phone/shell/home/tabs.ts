import type { Phone } from "../../phone.ts";
import { el, icon } from "../element.ts";
import { CONTACTS } from "../layers/contacts.ts";
import { openSignIn } from "./login.ts";
import { openPage } from "./openPage.ts";
import { openPasswordChange } from "./password.ts";

/** Makes the tab with branches and cash machines. */
export const makePlacesTab = (phone: Phone): Node[] => [
  el("h1", {}, phone.say("Chi nhánh và máy rút tiền", "Branches and cash machines")),
  makeRows([
    ["bank", "Chi nhánh Vĩnh An", "18 phố Vĩnh An, Hà Nội"],
    ["bank", "Phòng giao dịch Cầu Mây", "204 đường Cầu Mây, Hà Nội"],
    ["card", "ATM Bến Sỏi", "Số 5 đường Bến Sỏi, Đà Nẵng"],
    ["bank", "Chi nhánh Gò Lau", "71 đường Gò Lau, TP. Hồ Chí Minh"],
  ]),
];

/** Makes the tab with promotions and the online shops. */
export const makePromotionsTab = (phone: Phone): Node[] => [
  el("h1", {}, phone.say("Khuyến mại", "Promotions")),
  makeRows([
    [
      "bolt",
      phone.say("Hoàn 20,000 đ tiền điện", "20,000 d back on electricity"),
      phone.say("Đến 31/01/2027", "Until 31/01/2027"),
    ],
    ["gift", phone.say("Tặng quà không mất phí", "Send gifts free of charge"), phone.say("Cả tháng 1", "All of January")],
  ]),
  makeLinks(phone, [["store", "Mua sắm online", "Online shops", "Merchant.start"]]),
];

/** Makes the tab with the phone's contacts and the way to the transaction book. */
export const makeContactsTab = (phone: Phone): Node[] => [
  el("h1", {}, phone.say("Danh bạ", "Contacts")),
  makeLinks(phone, [
    [
      "book",
      "Danh bạ giao dịch",
      "Transaction contacts",
      "RouteHelper.openPaymentAuthorization",
      { categoryCode: "D_AUTO_PAYMENT" },
    ],
  ]),
  makeRows(CONTACTS.map((contact) => ["mobile", contact.localName, contact.phone])),
];

/** Makes the tab with the language, the settings, and signing in or out. */
export function makeSettingsTab(phone: Phone): Node[] {
  const { customer } = phone;
  const language = (code: "vi" | "en", name: string) =>
    el("button", { "aria-pressed": phone.language === code, onclick: () => phone.callPage("changeCurrentLanguage", code) }, name);
  return [
    el("h1", {}, phone.say("Cài đặt", "Settings")),
    el(
      "div",
      { class: "choice", role: "group", "aria-label": "Ngôn ngữ / Language" },
      language("vi", "Tiếng Việt"),
      language("en", "English"),
    ),
    makeLinks(phone, [
      ["token", "Xác thực giao dịch", "Confirming payments", "RouteHelper.openSetupTransactionTypePage"],
      ["password", "Mật khẩu cài đặt", "Settings password", "PassSetting.startPage"],
      ["shield", "Mức xác thực", "Identification level", "AuthenAccount.startPage", {}],
      ["id", "Thông tin cá nhân", "Personal information", "RouteHelper.openPersonalInformationPage"],
      ["password", "Đổi mật khẩu", "Change password", () => (customer ? openPasswordChange(phone, customer) : openSignIn(phone))],
    ]),
    makeLinks(phone, [
      ["feedback", "Góp ý", "Feedback", "RouteHelper.gotoSendOpinionPage"],
      ["share", "Giới thiệu bạn bè", "Refer a friend", "RouteHelper.gotoSharePage", {}],
      ["support", "Liên hệ", "Contact", "RouteHelper.redirectContactPage"],
      ["info", "Giới thiệu ngân hàng", "About the bank", "RouteHelper.gotoIntroduceQVBPage"],
      ["info", "Giới thiệu Moravo", "About Moravo", "RouteHelper.gotoIntroduceMRVh"],
      ["guide", "Điều khoản sử dụng", "Terms of use", "RouteHelper.gotoTermUsePage"],
    ]),
    customer
      ? el("button", { class: "quiet", onclick: () => phone.callPage("loginOrLogout") }, phone.say("Đăng xuất", "Sign out"))
      : el("button", { class: "main", onclick: () => openSignIn(phone) }, phone.say("Đăng nhập", "Sign in")),
  ];
}

type Link = [icon: string, vi: string, en: string, opens: string | (() => void), ...params: unknown[]];

/** Makes a list of screens to open. A name is that of a published function of the page. A function opens a screen of native's. */
const makeLinks = (phone: Phone, all: Link[]) =>
  el(
    "ul",
    { class: "rows" },
    ...all.map(([drawing, vi, en, opens, ...params]) => {
      const open = typeof opens === "string" ? () => openPage(phone, opens, ...params) : opens;
      return el("li", {}, el("button", { onclick: open }, icon(drawing), phone.say(vi, en)));
    }),
  );

const makeRows = (rows: [icon: string, title: string, desc: string][]) =>
  el(
    "ul",
    { class: "rows" },
    ...rows.map(([drawing, title, desc]) => el("li", {}, icon(drawing), el("span", {}, title, el("small", {}, desc)))),
  );
