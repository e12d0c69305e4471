import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { openLayer, titled } from "../layers/layers.ts";
import { type Action, type MakePlugins, record, text } from "../plugin.ts";
import { openPage } from "./openPage.ts";
import { SERVICES } from "./services.ts";

/** The native app's other screens. They aren't part of this project: each says which one it is and what it was given. */
export const nativeScreens: MakePlugins = (phone) => {
  const opens =
    (vi: string, en: string, answer?: unknown): Action =>
    (args) => {
      showNativeScreen(phone, phone.say(vi, en), args);
      return answer;
    };
  const softToken = (vi: string, en: string, status: "W" | "A"): Action => {
    const open = opens(vi, en, status);
    return (...call) => {
      if (phone.customer) phone.bank.softToken(phone.customer, status);
      return open(...call);
    };
  };
  return {
    ShowScreenPlugin: {
      show_screen_native: opens("Màn hình dịch vụ", "Service screen", "OK"),
      show_children: opens("Màn hình dịch vụ", "Service screen", "OK"),
      pay_credit_card: opens("Thanh toán thẻ tín dụng", "Credit card repayment"),
    },
    CreditPaymentDelegationPlugin: { show: opens("Thanh toán thẻ tín dụng", "Credit card repayment") },
    MainHomePlugin: { openRegister: opens("Đăng ký trực tuyến", "Online registration") },
    RequestTransferPlugin: { show: opens("Yêu cầu chuyển tiền", "Money request") },
    RotationLuckPlugin: { open: opens("Vòng quay may mắn", "Lucky draw") },
    AppPlugin: {
      userGuide: ([asked]) => openGuide(phone, record(asked)),
      showAlertLucky: opens("Vòng quay may mắn", "Lucky draw"),
      giftDialog: opens("Quý khách nhận được quà", "A gift for you"),
      openBCCardSuccess: opens("Thanh toán QR thành công", "QR payment done"),
      gotoListEVoucherBHD: opens("Phiếu quà tặng", "Vouchers"),
      registerSoftOTP: softToken("Đăng ký QVB OTP", "Register QVB OTP", "W"),
      activeSoftOTP: softToken("Kích hoạt QVB OTP", "Activate QVB OTP", "A"),
    },
  };
};

/** Native shows a guide on the page's own screen for it. */
function openGuide(phone: Phone, { categoryCode }: Record<string, unknown>): void {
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
