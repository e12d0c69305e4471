import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type ShellPart, unanswered } from "../plugin.ts";
import { type Layer, makeTitleBar, openLayer } from "./layers.ts";

/** Seconds for which a one-time code can be entered. */
const VALID_FOR = 180;
const DIGITS = 6;
/** The `otpStatus` with which the page asks for a code of the soft token's app. */
const SOFT_TOKEN = 4;

/** Makes native's actions for the OTP screen. After a code is entered, the screen stays open until the page closes it. */
export const makeOtpActions = (phone: Phone) => {
  let open: OtpScreen | undefined;
  return {
    OTPPlugin: {
      openOTP: ([{ transId, otpId, otpStatus, hideTransId }], sendAnswer) => {
        open?.layer.close();
        open = openOtpScreen(phone, otpStatus === SOFT_TOKEN, hideTransId ? "" : transId, (code) => {
          // The platforms differ: Android answers with the code, iOS with a record
          sendAnswer(phone.platform === "Android" ? code : { otp: code, otpId, transId });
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
  } satisfies ShellPart;
};

interface OtpScreen {
  layer: Layer;
  clear(): void;
  pause(on: boolean): void;
}

/** Opens the OTP screen. `onEntered` runs each time that the customer confirms a code. */
function openOtpScreen(phone: Phone, isSoftToken: boolean, transId: string, onEntered: (code: string) => void): OtpScreen {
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
    { class: "main", disabled: true, onclick: () => onEntered(field.value) },
    phone.say("Xác nhận", "Confirm"),
  );
  field.addEventListener("input", () => {
    field.value = field.value.replace(/\D/g, "");
    submit.disabled = field.value.length < DIGITS || secondsLeft === 0;
  });
  field.addEventListener("keydown", ({ key }) => key === "Enter" && submit.click());

  let secondsLeft = VALID_FOR;
  const clock = el("b", { class: "left", role: "timer" }, formatSeconds(secondsLeft));
  const tick = () => {
    secondsLeft -= 1;
    clock.textContent = formatSeconds(secondsLeft);
    if (secondsLeft === 0) submit.disabled = true;
    else stopClock = phone.later(1000, tick);
  };
  let stopClock = phone.later(1000, tick);

  const layer = openLayer(phone, { kind: "screen", name }, (close) => [
    makeTitleBar(phone, name, close),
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
  layer.closed.then(() => stopClock());

  return {
    layer,
    clear() {
      field.value = "";
      submit.disabled = true;
      field.focus();
    },
    pause(on) {
      stopClock();
      if (!on && secondsLeft > 0 && layer.element.isConnected) stopClock = phone.later(1000, tick);
    },
  };
}

const formatSeconds = (seconds: number) =>
  `${String(Math.floor(seconds / 60)).padStart(2, "0")}:${String(seconds % 60).padStart(2, "0")}`;
