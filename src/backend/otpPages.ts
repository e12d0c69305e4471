import { isObject } from "../core/values.ts";
import { isAndroid, isIOS } from "../native/device.ts";
import { hideLoading } from "../native/plugins.ts";
import { callNative } from "../platform/host.ts";
import { confirm, popUp } from "../screen/dialogs.ts";
import { find, hide, show } from "../screen/elements.ts";
import { focus, setValueElement } from "../screen/fields.ts";
import { changePageMobile, loadHome } from "../screen/navigation.ts";
import { bindClick, bindEvent } from "../screen/taps.ts";
import { findText, getText } from "../texts/texts.ts";
import { setOTPCountDownContinue, setOTPCountDownPause } from "./countdown.ts";
import { type PageId, setResendOTP, write } from "./otpPageParts.ts";

export interface OtpPageOptions {
  pageTitle?: string;
  noticeText?: string;
  /** The notice beside the confirmation on a device. */
  mNoticeText?: string;
  cancelBtnText?: string;
  continueBtnText?: string;
  /** 1 offers to send the code again, 4 starts with the confirmation on a device. */
  authType?: number;
  dataMode?: "NORMAL" | "TRANSACTION";
  /** Cancels without a question. */
  hideConfirm?: boolean;
}

interface PageOtp {
  otp?: unknown;
  otpId?: string;
  refId?: string;
}

type Continue = (response: PageOtp) => void;

/** A code from a text message or a token. */
export function openOTPSMSPage(
  response: PageOtp,
  onContinue: Continue,
  onCancel?: () => void,
  options: OtpPageOptions = {},
): void {
  fillPage("OTPPage", response, onContinue, onCancel, options);
  const resend = find("#OTPPage_resend");
  if (options.authType === 1) {
    show(resend);
    for (const link of resend)
      Object.assign(link.dataset, {
        mode: options.dataMode ?? "TRANSACTION",
        otpId: response.otpId ?? "",
        refId: response.refId ?? "",
      });
    setResendOTP();
  } else hide(resend);
  changePageMobile("OTPPage");
  setTimeout(() => focus("#OTPPage_code"), 100);
}

/** Either a code or a confirmation on the customer's own device. */
export function openOTPLinvarPage(
  response: PageOtp,
  onContinue: Continue,
  onCancel?: () => void,
  options: OtpPageOptions = {},
): void {
  fillPage("OTP2Page", response, onContinue, onCancel, options);
  setValueElement("#OTP2Page_deviceNotice", options.mNoticeText ?? "");
  bindClick("#OTP2Page_deviceConfirm", () => onContinue(response));
  const choose = (device: boolean) => {
    for (const part of find(".OTP2Page_device")) part.hidden = !device;
    for (const part of find(".OTP2Page_codeBox")) part.hidden = device;
    if (!device) setTimeout(() => focus("#OTP2Page_code"), 500);
  };
  const [method] = find("#OTP2Page_method");
  if (method instanceof HTMLInputElement) {
    method.checked = options.authType === 4;
    bindEvent(method, "change", () => choose(method.checked));
  }
  choose(options.authType === 4);
  changePageMobile("OTP2Page");
}

function fillPage(
  page: PageId,
  response: PageOtp,
  onContinue: Continue,
  onCancel: () => void = loadHome,
  o: OtpPageOptions,
): void {
  setOTPCountDownContinue();
  write(page, {
    title: o.pageTitle ?? findText("otp.title", "Nhập mã xác thực"),
    notice: o.noticeText ?? findText(page === "OTPPage" ? "otp.notice" : "linvar.notice", ""),
    continue: o.continueBtnText ?? getText("common.continue"),
    cancel: o.cancelBtnText ?? findText("otp.cancel_transaction", getText("common.cancel")),
    code: "",
  });
  const submit = () => {
    const code = codeOn(page);
    if (!code) return popUp(getText("validate.otp"));
    encryptCode(code, (otp) => onContinue(Object.assign(response, { otp })));
  };
  bindClick(`#${page}_continue`, submit);
  bindEvent(`#${page}_code`, "keyup", () => {
    if (codeOn(page).length >= 6) submit();
  });
  bindClick(`#${page}_cancel`, () => {
    setOTPCountDownPause();
    if (o.hideConfirm) return onCancel();
    confirm(getText(o.dataMode === "NORMAL" ? "mes.confirm_cancel_verify" : "mes.confirm_cancel_transaction"), {
      label: getText("common.agree"),
      labelClose: getText("common.cancel"),
      handler: () => onCancel(),
      handlerClose: setOTPCountDownContinue,
    });
  });
}

function codeOn(page: PageId): string {
  const [field] = find(`#${page}_code`);
  return field instanceof HTMLInputElement ? field.value.trim() : "";
}

/** Confirms with native's soft token. */
export function openOTPTokoraPage(response: PageOtp, onContinue: Continue): void {
  setOTPCountDownContinue();
  if (isAndroid() || isIOS()) openTokoraScreen((answer) => onContinue({ ...response, ...answer }));
  else popUp("Chức năng chỉ hỗ trợ trên thiết bị.");
}

export function openTokoraScreen(callback: (answer: object) => void, closed?: () => void): void {
  const answered = (answer: unknown) => {
    if (isObject(answer)) setTimeout(callback, 0, answer);
    else if (answer === "close") closed?.();
  };
  if (isAndroid()) callNative("TokoraBottomPlugin", "openTokoraBottom", [], answered);
  else if (isIOS()) {
    hideLoading();
    callNative("KMTokoraPopupPlugin", "open", [], answered);
  } else popUp("Chức năng chỉ hỗ trợ trên native");
}

export function encryptCode(code: string, callback: (encrypted: unknown) => void): void {
  if (isAndroid() || isIOS()) callNative("EncryptPlugin", "encryptOTP", [code], callback);
  else callback(code);
}

export function encryptNewPIN(pin: string, callback: (encrypted: unknown) => void): void {
  if (isAndroid() || isIOS()) callNative("EncryptPlugin", "encryptNewPIN", [pin], callback);
  else popUp("Chức năng chỉ hỗ trợ trên HĐH android/ios");
}
