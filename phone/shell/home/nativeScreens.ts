/*
 * Stands in for native's other screens with one generic placeholder that lists what the page sent.
 * Most actions come from two small factories, which fix the title and return the handler that the
 * page's call runs. The guide is different: it leads back to the page, which draws it itself.
 */
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { makeTitleBar, openLayer } from "../layers/layers.ts";
import { asRecord, asText, type ShellPart } from "../plugin.ts";
import { openPage } from "./openPage.ts";
import { SERVICES } from "./services.ts";

/** Makes native's actions that open its other screens. The stand-in phone has only placeholders, with a name and the values of the call. */
export const makeNativeScreenActions = (phone: Phone) => {
  // The handler takes the whole array of the call's values. `phone.say` runs at each call and not
  // when the actions are made, so the title follows a later change of language.
  const opener = (vi: string, en: string) => (values: unknown[]) => openNativeScreen(phone, phone.say(vi, en), values);
  // The page gets the status as its answer at once, without waiting for the placeholder to close.
  // With nobody signed in, the bank's step is skipped and the rest stays the same.
  const softToken = (vi: string, en: string, status: "W" | "A") => () => {
    if (phone.customer) phone.bank.setSoftToken(phone.customer, status);
    openNativeScreen(phone, phone.say(vi, en), []);
    return status;
  };
  return {
    ShowScreenPlugin: {
      show_screen_native: opener("Màn hình dịch vụ", "Service screen"),
      show_children: opener("Màn hình dịch vụ", "Service screen"),
      pay_credit_card: opener("Thanh toán thẻ tín dụng", "Credit card repayment"),
    },
    CreditPaymentDelegationPlugin: { show: opener("Thanh toán thẻ tín dụng", "Credit card repayment") },
    MainHomePlugin: { openRegister: opener("Đăng ký trực tuyến", "Online registration") },
    RequestTransferPlugin: { show: opener("Yêu cầu chuyển tiền", "Money request") },
    RotationLuckPlugin: { open: opener("Vòng quay may mắn", "Lucky draw") },
    AppPlugin: {
      userGuide: ([guide]) => openGuide(phone, guide),
      showAlertLucky: opener("Vòng quay may mắn", "Lucky draw"),
      giftDialog: opener("Quý khách nhận được quà", "A gift for you"),
      openBCCardSuccess: opener("Thanh toán QR thành công", "QR payment done"),
      gotoListEVoucherBHD: opener("Phiếu quà tặng", "Vouchers"),
      registerSoftOTP: softToken("Đăng ký QVB OTP", "Register QVB OTP", "W"),
      activeSoftOTP: softToken("Kích hoạt QVB OTP", "Activate QVB OTP", "A"),
    },
  } satisfies ShellPart;
};

/** Opens the page's guide to a service. */
function openGuide(phone: Phone, { categoryCode }: { categoryCode: unknown }): void {
  // Several tiles can share a category, and the first in the table wins: "D_PAYBILL_APARTMENT"
  // belongs to three tiles and gives the title "Flats".
  const service = SERVICES.flatMap(({ services }) => services).find((tile) => tile.categoryCode === categoryCode);
  // For an unknown category this is undefined, and `JSON.stringify` then leaves `title` out.
  const title = service && phone.say(service.vi, service.en);
  openPage(phone, "UserGuide.gotoPage", JSON.stringify({ categoryCode, title }));
}

function openNativeScreen(phone: Phone, title: string, values: unknown[]): void {
  // Keeps only plain values that can be read as text. Of `amount: 0`, `note: ""` and `items: []`,
  // just `amount` remains, because zero and false count as facts but empty text and nested values
  // don't.
  const facts = values.flatMap((value) =>
    Object.entries(asRecord(value)).filter(([, fact]) => ["string", "number", "boolean"].includes(typeof fact) && fact !== ""),
  );
  openLayer(phone, { kind: "screen", name: title }, (close) => [
    makeTitleBar(phone, title, close),
    el(
      "div",
      { class: "form" },
      el("p", {}, phone.say("Màn hình này thuộc phần ứng dụng gốc.", "This screen belongs to the native app.")),
      el("dl", {}, ...facts.flatMap(([name, fact]) => [el("dt", {}, name), el("dd", {}, asText(fact))])),
    ),
  ]);
}
