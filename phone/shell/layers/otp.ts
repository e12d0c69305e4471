import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type Part, unanswered } from "../plugin.ts";
import { type Layer, openLayer, titled } from "./layers.ts";

const SECONDS = 180;
const DIGITS = 6;
/** How the page asks for the code of the soft-token app. */
const SOFT_TOKEN = 4;

/** The screen stays open while the page commits with the code: the page clears it for another try, or closes it. */
export const otp = (phone: Phone) => {
  let open: OtpScreen | undefined;
  return {
    OTPPlugin: {
      openOTP: ([{ transId, otpId, otpStatus, hideTransId }], more) => {
        open?.layer.close();
        open = showOtp(phone, otpStatus === SOFT_TOKEN, hideTransId ? "" : transId, (code) => {
          // The two shells differ here: Android gives the code, iOS the whole record
          more(phone.platform === "Android" ? code : { otp: code, otpId, transId });
        });
        return unanswered;
      },
      clear: () => open?.clear(),
      pauseTimer: () => open?.pause(true),
      continueTimer: () => open?.pause(false),
      close: () => {
        open?.layer.close();
        open = undefined;
      },
    },
  } satisfies Part;
};

interface OtpScreen {
  layer: Layer;
  clear(): void;
  pause(on: boolean): void;
}

function showOtp(phone: Phone, isSoftToken: boolean, transId: string, entered: (code: string) => void): OtpScreen {
  const name = phone.say("Nhập mã OTP", "Enter the OTP");
  const field = el("input", {
    class: "code",
    inputmode: "numeric",
    autocomplete: "one-time-code",
    maxlength: DIGITS,
    "aria-label": phone.say("Mã OTP", "OTP"),
    "data-focus": true,
  });
  const submit = el(
    "button",
    { class: "main", disabled: true, onclick: () => entered(field.value) },
    phone.say("Xác nhận", "Confirm"),
  );
  field.addEventListener("input", () => {
    field.value = field.value.replace(/\D/g, "");
    submit.disabled = field.value.length < DIGITS || left === 0;
  });
  field.addEventListener("keydown", ({ key }) => key === "Enter" && submit.click());

  let left = SECONDS;
  const clock = el("b", { class: "left", role: "timer" }, minutes(left));
  const tick = () => {
    left -= 1;
    clock.textContent = minutes(left);
    if (left === 0) submit.disabled = true;
    else stop = phone.later(1000, tick);
  };
  let stop = phone.later(1000, tick);

  const layer = openLayer(phone, { kind: "screen", name }, (close) => [
    titled(phone, name, close),
    el(
      "div",
      { class: "form" },
      el(
        "p",
        {},
        isSoftToken
          ? phone.say("Nhập mã gồm 6 số của ứng dụng QVB OTP.", "Enter the code of 6 digits from the QVB OTP app.")
          : phone.say(
              "Mã gồm 6 số đã được gửi tới số điện thoại của Quý khách.",
              "We sent a code of 6 digits to your phone number.",
            ),
      ),
      transId ? el("p", { class: "hint" }, `${phone.say("Mã giao dịch", "Transaction")}: ${transId}`) : undefined,
      field,
      el("p", { class: "hint" }, phone.say("Mã còn hiệu lực trong ", "The code is valid for "), clock),
    ),
    el("footer", {}, submit),
  ]);
  layer.closed.then(() => stop());

  return {
    layer,
    clear() {
      field.value = "";
      submit.disabled = true;
      field.focus();
    },
    pause(on) {
      stop();
      if (!on && left > 0 && layer.element.isConnected) stop = phone.later(1000, tick);
    },
  };
}

const minutes = (seconds: number) =>
  `${String(Math.floor(seconds / 60)).padStart(2, "0")}:${String(seconds % 60).padStart(2, "0")}`;
