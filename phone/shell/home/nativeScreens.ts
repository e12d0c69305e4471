import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { openLayer, titled } from "../layers/layers.ts";
import { type Part, record, text } from "../plugin.ts";
import { openPage } from "./openPage.ts";
import { SERVICES } from "./services.ts";

/** The native app's other screens. They aren't part of this project: each says which one it is and what it was given. */
export const nativeScreens = (phone: Phone) => {
  const opens = (vi: string, en: string) => (given: unknown[]) => showNativeScreen(phone, phone.say(vi, en), given);
  const softToken = (vi: string, en: string, status: "W" | "A") => () => {
    if (phone.customer) phone.bank.softToken(phone.customer, status);
    showNativeScreen(phone, phone.say(vi, en), []);
    return status;
  };
  return {
    ShowScreenPlugin: {
      show_screen_native: opens("Màn hình dịch vụ", "Service screen"),
      show_children: opens("Màn hình dịch vụ", "Service screen"),
      pay_credit_card: opens("Thanh toán thẻ tín dụng", "Credit card repayment"),
    },
    CreditPaymentDelegationPlugin: { show: opens("Thanh toán thẻ tín dụng", "Credit card repayment") },
    MainHomePlugin: { openRegister: opens("Đăng ký trực tuyến", "Online registration") },
    RequestTransferPlugin: { show: opens("Yêu cầu chuyển tiền", "Money request") },
    RotationLuckPlugin: { open: opens("Vòng quay may mắn", "Lucky draw") },
    AppPlugin: {
      userGuide: ([guide]) => openGuide(phone, guide),
      showAlertLucky: opens("Vòng quay may mắn", "Lucky draw"),
      giftDialog: opens("Quý khách nhận được quà", "A gift for you"),
      openBCCardSuccess: opens("Thanh toán QR thành công", "QR payment done"),
      gotoListEVoucherBHD: opens("Phiếu quà tặng", "Vouchers"),
      registerSoftOTP: softToken("Đăng ký QVB OTP", "Register QVB OTP", "W"),
      activeSoftOTP: softToken("Kích hoạt QVB OTP", "Activate QVB OTP", "A"),
    },
  } satisfies Part;
};

/** Native shows a guide on the page's own screen for it. */
function openGuide(phone: Phone, { categoryCode }: { categoryCode: unknown }): void {
  const service = SERVICES.flatMap(({ services }) => services).find((one) => one.categoryCode === categoryCode);
  const title = service && phone.say(service.vi, service.en);
  openPage(phone, "UserGuide.gotoPage", JSON.stringify({ categoryCode, title }));
}

function showNativeScreen(phone: Phone, title: string, given: unknown[]): void {
  const facts = given.flatMap((value) =>
    Object.entries(record(value)).filter(([, fact]) => ["string", "number", "boolean"].includes(typeof fact) && fact !== ""),
  );
  openLayer(phone, { kind: "screen", name: title }, (close) => [
    titled(phone, title, close),
    el(
      "div",
      { class: "form" },
      el("p", {}, phone.say("Màn hình này thuộc phần ứng dụng gốc.", "This screen belongs to the native app.")),
      el("dl", {}, ...facts.flatMap(([name, fact]) => [el("dt", {}, name), el("dd", {}, text(fact))])),
    ),
  ]);
}
