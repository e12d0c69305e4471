import { activateSoftToken, registerSoftToken } from "../../native/softToken.ts";
import { find } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import type { ConfirmingForm } from "./form.ts";
import type { ConfirmingMethod } from "./functions.ts";
import { setHighestThreshold } from "./threshold.ts";

const SWITCHES = { S: "authenTransPage_asSwitch_phone", O: "authenTransPage_asSwitch_softOtp" };

/**
 * Shows the saved method for OTPs: text message or soft token. The customer can choose the other, which `saveConfirmingSettings` saves.
 * Call `showThreshold` first: if no method is saved, `showMethods` changes the amount to the highest.
 */
export function showMethods(form: ConfirmingForm): void {
  const current = methodInForce(form);
  setMethod(form, current);
  for (const [method, box] of Object.entries(SWITCHES))
    for (const el of find(box)) el.closest("li")?.classList.toggle("active", method === current);
  if (isLeftToBank(form)) setHighestThreshold(form);
  bindEvent(SWITCHES.S, "change", () => onPhoneSwitch(form));
  bindEvent(SWITCHES.O, "change", () => onSoftTokenSwitch(form));
}

/** Sets the switches back to the method in use, when the customer declines a change. If the bank decides on the method, they stay. */
export function resetSwitches(form: ConfirmingForm): void {
  if (!isLeftToBank(form)) setMethod(form, methodInForce(form) ?? form.method);
}

/** True when the customer has chosen no method, so that the bank decides. */
const isLeftToBank = ({ currentMethod }: ConfirmingForm) => ["", "D"].includes(currentMethod.toUpperCase());

/** Returns the method in use. If the bank decides, that is the text message. A soft token that isn't active can't be in use. */
function methodInForce(form: ConfirmingForm): ConfirmingMethod | undefined {
  const method = form.currentMethod.toUpperCase();
  if (method === "O" && form.softOtpStatus === "A") return "O";
  return method === "S" || isLeftToBank(form) ? "S" : undefined;
}

/** Chooses a method and sets both switches to match. The tapped one has moved already. */
function setMethod(form: ConfirmingForm, method: ConfirmingMethod | undefined): void {
  form.method = method;
  for (const [boxMethod, box] of Object.entries(SWITCHES)) writeValue(box, boxMethod === method);
}

function onPhoneSwitch(form: ConfirmingForm): void {
  const isOn = form.method === "S";
  const canChange = form.softOtpStatus === "A";
  setMethod(form, isOn && canChange ? "O" : "S");
  if (isOn && !canChange) {
    popUp(say("Quý khách phải chọn ít nhất 1 hình thức xác thực giao dịch.", "Please keep one way to confirm your payments."));
  }
}

function onSoftTokenSwitch(form: ConfirmingForm): void {
  if (form.method === "O") {
    setMethod(form, "S");
    return setHighestThreshold(form);
  }
  const step = SOFT_TOKEN_STEPS.find(({ after }) => after.includes(form.softOtpStatus));
  setMethod(form, step ? form.method : "O");
  if (step) offerStep(form, step);
}

interface SoftTokenStep {
  /** The states of the soft token in which this step comes next. */
  after: string[];
  take: typeof registerSoftToken;
  question(): string;
  label(): string;
}

/** The steps before the first use of the soft token: registration and activation. */
const SOFT_TOKEN_STEPS: SoftTokenStep[] = [
  {
    after: ["N", "C"],
    take: registerSoftToken,
    question: () =>
      say(
        "Quý khách chưa đăng ký phương thức xác thực QVB OTP. Quý khách vui lòng đăng ký phương thức xác thực này để nâng cao tính an toàn giao dịch.",
        "You haven't registered QVB OTP yet. Please do: it makes your payments safer.",
      ),
    label: () => say("Đăng ký ngay", "Register now"),
  },
  {
    after: ["W", "E"],
    take: activateSoftToken,
    question: () =>
      say(
        "Quý khách chưa kích hoạt phương thức xác thực QVB OTP. Quý khách vui lòng thực hiện kích hoạt QVB OTP.",
        "QVB OTP isn't active yet. Please activate it.",
      ),
    label: () => say("Kích hoạt ngay", "Activate now"),
  },
];

/** Offers native's screen for a step. If the soft token is active afterwards, chooses it. */
function offerStep(form: ConfirmingForm, { take, question, label }: SoftTokenStep): void {
  const done = (status: string) => {
    form.softOtpStatus = status;
    if (status === "A") setMethod(form, "O");
  };
  confirm(question(), { label: label(), labelClose: getText("common.cancel"), handler: () => take(form.visit.unlessLeft(done)) });
}
