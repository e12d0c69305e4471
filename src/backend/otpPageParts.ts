import { OTP_TYPE } from "../core/constants.ts";
import { state } from "../core/state.ts";
import { hideLoading, showLoading } from "../native/plugins.ts";
import { onPage } from "../platform/frame.ts";
import { popUp } from "../screen/dialogs.ts";
import { find } from "../screen/elements.ts";
import { clearElement, setValueElement } from "../screen/fields.ts";
import { loadHome } from "../screen/navigation.ts";
import { bindClick, bindEvent } from "../screen/taps.ts";
import { findText, getText } from "../texts/texts.ts";
import { ZelvoService } from "./adapter.ts";
import { runCountdown, setOTPCountDownStart, stopCountdown } from "./countdown.ts";

// The app's own OTP pages: an alternative to native's OTP screen that no service uses today. Their parts go by the id of
// the page, an underscore and the names below; what a page doesn't have is passed over.

export type PageId = "OTPPage" | "OTP2Page";

export function write(page: PageId, parts: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(parts)) setValueElement(`#${page}_${name}`, value);
}

export function setResendOTP(): void {
  bindClick("[fn-click=resendOTP]", ({ dataset }) => resendOTP(dataset.otpId, dataset.refId));
}

export function resendOTP(otpId?: string, refId?: string): void {
  if (!otpId) {
    popUp(String(findText("n.sys_error_no_transaction_code", "Không tìm thấy mã giao dịch.")));
    return;
  }
  showLoading();
  const ask = { mobileNo: state.CUSTOMER_INFO.mobilePhone, otpId, refId: refId || null };
  ZelvoService.queryFunction("reSendOTP_KMB", ask, (answer) => {
    hideLoading();
    state.ID_OTP = answer.otpId;
    popUp(getText("mes.send_otp_success"));
    setOTPCountDownStart();
  });
}

export function expiryOTP(type: number): void {
  const page = type === OTP_TYPE.LINVAR ? "OTP2Page" : "OTPPage";
  runCountdown(
    (time) => write(page, { time }),
    () => popUp(getText("mes.otp_time_out"), { label: getText("mes.back_home"), handler: clearTransaction }),
  );
}

export function clearTransaction(): void {
  stopCountdown();
  resetOTPPage();
  resetOTPPage2();
  loadHome();
}

export const resetOTPPage = (): void => reset("OTPPage");
export const resetOTPPage2 = (): void => reset("OTP2Page");

function reset(page: PageId): void {
  state.ID_OTP = "";
  write(page, {
    title: findText("n.input_transaction_verify_code", "Nhập mã xác thực giao dịch"),
    notice: findText("otp.notice", ""),
    time: "02:50",
    cancel: getText("common.cancel"),
    continue: getText("common.continue"),
  });
  clearElement(`#${page}_code`);
  for (const part of ["resend", "cancel", "continue"]) bindClick(`#${page}_${part}`);
  for (const link of find(`#${page}_resend`)) link.dataset.mode = "TRANSACTION";
}

/** Binds the pages' countdown, and keeps all but digits out of their code fields. */
export function startOTPPages(): void {
  for (const [page, type] of [
    ["OTPPage", OTP_TYPE.SMS],
    ["OTP2Page", OTP_TYPE.LINVAR],
  ] as const) {
    onPage(
      "show",
      () => {
        setOTPCountDownStart();
        expiryOTP(type);
      },
      page,
    );
    onPage(
      "beforeHide",
      () => {
        resetOTPPage();
        resetOTPPage2();
        stopCountdown();
      },
      page,
    );
    bindEvent(`#${page}_code`, "input", (field) => {
      if (field instanceof HTMLInputElement) field.value = field.value.replace(/\D/g, "");
    });
  }
}
