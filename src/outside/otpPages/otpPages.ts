import { runCallback } from "../../core/names.ts";
import { isObject } from "../../core/values.ts";
import { isAndroid, isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { find, showIf } from "../../screen/elements.ts";
import { isTicked } from "../../screen/fields/checkBoxes.ts";
import { focusInput, readField, writeValue } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { openHome } from "../../screen/pages/home.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { findText, getText, say } from "../../texts/texts.ts";
import { continueCountdown, pauseCountdown } from "./countdown.ts";
import { bindResendLinks, type PageId, watchOTPPages, writeParts } from "./otpPageParts.ts";

export interface Options {
  pageTitle?: string;
  noticeText?: string;
  /** The notice for customers who confirm on their own device. */
  mNoticeText?: string;
  cancelBtnText?: string;
  continueBtnText?: string;
  /** 1 shows the link for a new OTP. 4 starts with the confirmation on the customer's own device. */
  authType?: number;
  /** "NORMAL" if the question before cancelling is about a verification, not a transaction. */
  dataMode?: "NORMAL" | "TRANSACTION";
  /** If true, the customer isn't asked before the transaction is cancelled. */
  hideConfirm?: boolean;
}

interface Otp {
  otp?: unknown;
  otpId?: string;
  refId?: string;
}

/** A function, or a published function's name. */
type Callback<F> = F | string | null;
type Continue = Callback<(response: Otp) => void>;
type Cancel = Callback<() => void>;

const VIEW = "view/outside/otp";

/** Opens the page for an OTP from a text message or a token. `onContinue` runs with `response`, to which the encrypted OTP is added. */
export function openOTPSMSPage(response: Otp | null, onContinue: Continue, onCancel?: Cancel, options?: Options | null): void {
  loadView(VIEW, () => {
    fillPage("OTPPage", response, onContinue, onCancel, options);
    writeParts("OTPPage", { resend: say("Gửi lại mã", "Send a new code") });
    const links = find("#OTPPage_resend");
    for (const link of links) Object.assign(link.dataset, { otpId: response?.otpId ?? "", refId: response?.refId ?? "" });
    bindResendLinks();
    showIf(links, options?.authType === 1);
    changePage("OTPPage");
    setTimeout(() => focusInput("#OTPPage_code"), 100);
  });
}

/** Opens the page on which the customer enters an OTP or confirms on their own device. `onContinue` gets `otp` only if they entered one. */
export function openOTPLinvarPage(response: Otp | null, onContinue: Continue, onCancel?: Cancel, options?: Options | null): void {
  const showMethod = (isOnDevice: boolean) => {
    showIf(".OTP2Page_device", isOnDevice);
    showIf(".OTP2Page_codeBox", !isOnDevice);
    if (!isOnDevice) setTimeout(() => focusInput("#OTP2Page_code"), 500);
  };
  loadView(VIEW, () => {
    fillPage("OTP2Page", response, onContinue, onCancel, options);
    writeParts("OTP2Page", { deviceNotice: options?.mNoticeText });
    bindClick("#OTP2Page_deviceConfirm", () => runCallback(onContinue, response));
    const isOnDevice = options?.authType === 4;
    writeValue("#OTP2Page_method", isOnDevice);
    bindEvent("#OTP2Page_method", "change", (method) => showMethod(isTicked(method)));
    showMethod(isOnDevice);
    changePage("OTP2Page");
  });
}

function fillPage(page: PageId, response: Otp | null, onContinue: Continue, onCancel?: Cancel, options?: Options | null): void {
  const o = options ?? {};
  const cancel = () => runCallback(onCancel ?? openHome);
  watchOTPPages();
  continueCountdown();
  writeParts(page, {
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
    pauseCountdown();
    if (o.hideConfirm) return cancel();
    confirm(getText(o.dataMode === "NORMAL" ? "mes.confirm_cancel_verify" : "mes.confirm_cancel_transaction"), {
      label: getText("common.agree"),
      labelClose: getText("common.cancel"),
      handler: cancel,
      handlerClose: continueCountdown,
    });
  });
}

const readCode = (page: PageId): string => readField(`#${page}_code`);

/** Opens native's screen for the soft token. `onContinue` runs with `response` and native's answer in one record. */
export function openOTPTokoraPage(response: Otp, onContinue: Continue): void {
  continueCountdown();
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

/** Asks native to encrypt a new PIN and runs `callback` with the result. In a browser, only shows a message. */
export function encryptNewPIN(pin: string, callback: (encrypted: unknown) => void): void {
  if (isAndroid() || isIOS()) callNative("EncryptPlugin", "encryptNewPIN", [pin], callback);
  else popUp("Chức năng chỉ hỗ trợ trên HĐH android/ios");
}
