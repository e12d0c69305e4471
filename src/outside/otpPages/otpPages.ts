import { runCallback } from "../../core/names.ts";
import { isObject } from "../../core/values.ts";
import { isAndroid, isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { find, showIf } from "../../screen/elements.ts";
import { isTicked } from "../../screen/fields/checkBoxes.ts";
import { focus, readField, setValueElement } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadHome } from "../../screen/pages/home.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { findText, getText, say } from "../../texts/texts.ts";
import { setOTPCountDownContinue, setOTPCountDownPause } from "./countdown.ts";
import { type PageId, setResendOTP, watchOTPPages, write } from "./otpPageParts.ts";

export interface OtpPageOptions {
  pageTitle?: string;
  noticeText?: string;
  /** The notice for customers who confirm on their own device. */
  mNoticeText?: string;
  cancelBtnText?: string;
  continueBtnText?: string;
  /** 1 shows the link for another OTP, 4 starts with the confirmation on the customer's device. */
  authType?: number;
  dataMode?: "NORMAL" | "TRANSACTION";
  /** If true, the customer isn't asked before the transaction is cancelled. */
  hideConfirm?: boolean;
}

interface PageOtp {
  otp?: unknown;
  otpId?: string;
  refId?: string;
}

/** A function, or the name of a published one, as native passes it. */
type Callback<F> = F | string | null;
type Continue = Callback<(response: PageOtp) => void>;
type Cancel = Callback<() => void>;

const VIEW = "view/outside/otp";

/** Opens the page for an OTP from a text message or a token. `onContinue` runs with the OTP, encrypted on a phone. */
export function openOTPSMSPage(
  response: PageOtp | null,
  onContinue: Continue,
  onCancel?: Cancel,
  options?: OtpPageOptions | null,
): void {
  loadPage(VIEW, () => {
    fillPage("OTPPage", response, onContinue, onCancel, options);
    write("OTPPage", { resend: say("Gửi lại mã", "Send a new code") });
    const links = find("#OTPPage_resend");
    for (const link of links) Object.assign(link.dataset, { otpId: response?.otpId ?? "", refId: response?.refId ?? "" });
    setResendOTP();
    showIf(links, options?.authType === 1);
    changePage("OTPPage");
    setTimeout(() => focus("#OTPPage_code"), 100);
  });
}

/** Opens the page on which the customer enters an OTP or confirms on their own device. */
export function openOTPLinvarPage(
  response: PageOtp | null,
  onContinue: Continue,
  onCancel?: Cancel,
  options?: OtpPageOptions | null,
): void {
  const choose = (device: boolean) => {
    showIf(".OTP2Page_device", device);
    showIf(".OTP2Page_codeBox", !device);
    if (!device) setTimeout(() => focus("#OTP2Page_code"), 500);
  };
  loadPage(VIEW, () => {
    fillPage("OTP2Page", response, onContinue, onCancel, options);
    write("OTP2Page", { deviceNotice: options?.mNoticeText });
    bindClick("#OTP2Page_deviceConfirm", () => runCallback(onContinue, response));
    const onDevice = options?.authType === 4;
    setValueElement("#OTP2Page_method", onDevice);
    bindEvent("#OTP2Page_method", "change", (method) => choose(isTicked(method)));
    choose(onDevice);
    changePage("OTP2Page");
  });
}

function fillPage(
  page: PageId,
  response: PageOtp | null,
  onContinue: Continue,
  onCancel?: Cancel,
  options?: OtpPageOptions | null,
): void {
  const o = options ?? {};
  const cancel = () => runCallback(onCancel ?? loadHome);
  watchOTPPages();
  setOTPCountDownContinue();
  write(page, {
    title: o.pageTitle ?? findText("otp.title", say("Nhập mã xác thực", "Enter the code")),
    notice: o.noticeText ?? findText(page === "OTPPage" ? "otp.notice" : "linvar.notice", getText("au.phoneNote")),
    continue: o.continueBtnText ?? getText("common.continue"),
    cancel: o.cancelBtnText ?? findText("otp.cancel_transaction", getText("common.cancel")),
    code: "",
  });
  const submit = () => {
    const code = readCode(page);
    if (!code) return popUp(getText("validate.otp"));
    encryptCode(code, (otp) => runCallback(onContinue, Object.assign(response ?? {}, { otp })));
  };
  bindClick(`#${page}_continue`, submit);
  bindEvent(`#${page}_code`, "input", (field) => {
    if (field instanceof HTMLInputElement) field.value = field.value.replace(/\D/g, "");
    if (readCode(page).length >= 6) submit();
  });
  bindClick(`#${page}_cancel`, () => {
    setOTPCountDownPause();
    if (o.hideConfirm) return cancel();
    confirm(getText(o.dataMode === "NORMAL" ? "mes.confirm_cancel_verify" : "mes.confirm_cancel_transaction"), {
      label: getText("common.agree"),
      labelClose: getText("common.cancel"),
      handler: cancel,
      handlerClose: setOTPCountDownContinue,
    });
  });
}

const readCode = (page: PageId): string => readField(`#${page}_code`);

/** Opens native's screen for the soft token. `onContinue` runs with its answer. */
export function openOTPTokoraPage(response: PageOtp, onContinue: Continue): void {
  setOTPCountDownContinue();
  if (isAndroid() || isIOS()) openTokoraScreen((answer) => runCallback(onContinue, { ...response, ...answer }));
  else popUp("Chức năng chỉ hỗ trợ trên thiết bị.");
}

function openTokoraScreen(callback: (answer: object) => void, closed?: () => void): void {
  const answered = (answer: unknown) => {
    if (isObject(answer)) setTimeout(callback, 0, answer);
    else if (answer === "close") closed?.();
  };
  if (isAndroid()) callNative("TokoraBottomPlugin", "openTokoraBottom", [], answered);
  else if (isIOS()) {
    callNative("KMTokoraPopupPlugin", "open", [], answered);
  } else popUp("Chức năng chỉ hỗ trợ trên native");
}

function encryptCode(code: string, callback: (encrypted: unknown) => void): void {
  if (isAndroid() || isIOS()) callNative("EncryptPlugin", "encryptOTP", [code], callback);
  else callback(code);
}

/** Has native encrypt a new PIN and runs `callback` with the result. Works only on a phone. */
export function encryptNewPIN(pin: string, callback: (encrypted: unknown) => void): void {
  if (isAndroid() || isIOS()) callNative("EncryptPlugin", "encryptNewPIN", [pin], callback);
  else popUp("Chức năng chỉ hỗ trợ trên HĐH android/ios");
}
