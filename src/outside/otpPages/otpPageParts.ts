import { onPage } from "../../platform/frame.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadHome } from "../../screen/pages/home.ts";
import { startWaiting } from "../../screen/place/waiting.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { findText, getText, say } from "../../texts/texts.ts";
import { ZelvoService } from "../bank/adapters.ts";
import { runCountdown, setOTPCountDownStart, stopCountdown } from "./countdown.ts";

// The app's own OTP pages, which no service uses today: they all open native's OTP screen. An element's id is the page's id, an underscore and
// one of the names below.

export type PageId = "OTPPage" | "OTP2Page";

/** Writes values into elements of an OTP page. */
export function write(page: PageId, parts: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(parts)) setValueElement(`#${page}_${name}`, value);
}

/** Makes the link for another OTP work. */
export function setResendOTP(): void {
  bindClick(".resendOTP", ({ dataset }) => resendOTP(dataset.otpId, dataset.refId));
}

function resendOTP(otpId?: string, refId?: string): void {
  if (!otpId) {
    popUp(
      String(findText("n.sys_error_no_transaction_code", say("Không tìm thấy mã giao dịch.", "The transaction wasn't found."))),
    );
    return;
  }
  const ask = { mobileNo: user().customer.mobilePhone, otpId, refId: refId || null };
  ZelvoService.queryFunction("reSendOTP_KMB", ask, {
    ended: startWaiting(),
    done() {
      popUp(getText("mes.send_otp_success"));
      setOTPCountDownStart();
    },
  });
}

function startOTPCountdown(page: PageId): void {
  runCountdown(
    (time) => write(page, { time }),
    () => popUp(getText("mes.otp_time_out"), { label: getText("mes.back_home"), handler: clearTransaction }),
  );
}

function clearTransaction(): void {
  stopCountdown();
  resetOTPPage();
  resetOTPPage2();
  loadHome();
}

const resetOTPPage = (): void => reset("OTPPage");
const resetOTPPage2 = (): void => reset("OTP2Page");

function reset(page: PageId): void {
  write(page, {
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
    const begin = () => {
      setOTPCountDownStart();
      startOTPCountdown(page);
    };
    const end = () => {
      resetOTPPage();
      resetOTPPage2();
      stopCountdown();
    };
    onPage("show", begin, page);
    onPage("beforeHide", end, page);
  }
}
