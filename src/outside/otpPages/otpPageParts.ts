import { onPageEvent } from "../../platform/documentPages.ts";
import { clearElement, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openHome } from "../../screen/pages/home.ts";
import { startWaiting } from "../../screen/place/waiting.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { findText, getText, say } from "../../texts/texts.ts";
import { ZelvoService } from "../bank/adapters.ts";
import { restartCountdown, showCountdown, stopCountdown } from "./countdown.ts";

// The app's own OTP pages. Services open native's OTP screen instead. The part "time" of the page "OTPPage" has the id "OTPPage_time".

export type PageId = "OTPPage" | "OTP2Page";

/** Writes values into parts of an OTP page. */
export function writeParts(page: PageId, parts: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(parts)) writeValue(`#${page}_${name}`, value);
}

/** Makes the link work that asks the bank for a new OTP. */
export function bindResendLinks(): void {
  bindClick(".resendOTP", ({ dataset }) => resendOTP(dataset.otpId, dataset.refId));
}

function resendOTP(otpId?: string, refId?: string): void {
  if (!otpId) {
    popUp(
      String(findText("n.sys_error_no_transaction_code", say("Không tìm thấy mã giao dịch.", "The transaction wasn't found."))),
    );
    return;
  }
  const request = { mobileNo: user().customer.mobilePhone, otpId, refId: refId || null };
  ZelvoService.queryFunction("reSendOTP_KMB", request, {
    ended: startWaiting(),
    done() {
      popUp(getText("mes.send_otp_success"));
      restartCountdown();
    },
  });
}

function startOTPCountdown(page: PageId): void {
  showCountdown(
    (time) => writeParts(page, { time }),
    () => popUp(getText("mes.otp_time_out"), { label: getText("mes.back_home"), handler: goHome }),
  );
}

function goHome(): void {
  stopCountdown();
  resetOTPPage();
  resetOTPPage2();
  openHome();
}

const resetOTPPage = (): void => reset("OTPPage");
const resetOTPPage2 = (): void => reset("OTP2Page");

function reset(page: PageId): void {
  writeParts(page, {
    title: findText("n.input_transaction_verify_code", say("Nhập mã xác thực giao dịch", "Enter the code for this transaction")),
    notice: findText("otp.notice", getText("au.phoneNote")),
    time: "02:50",
    cancel: getText("common.cancel"),
    continue: getText("common.continue"),
  });
  clearElement(`#${page}_code`);
  for (const part of ["resend", "cancel", "continue"]) bindClick(`#${page}_${part}`);
}

let isWatching = false;

/** Makes the countdown run while an OTP page is shown, and empties the page when the customer leaves it. */
export function watchOTPPages(): void {
  if (isWatching) return;
  isWatching = true;
  for (const page of ["OTPPage", "OTP2Page"] as const) {
    const onShow = () => {
      restartCountdown();
      startOTPCountdown(page);
    };
    const onLeave = () => {
      resetOTPPage();
      resetOTPPage2();
      stopCountdown();
    };
    onPageEvent("show", onShow, page);
    onPageEvent("beforeHide", onLeave, page);
  }
}
