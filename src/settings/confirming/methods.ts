import { activateSoftToken, registerSoftToken } from "../../native/softToken.ts";
import { find } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import type { ConfirmingChoice } from "./chosen.ts";
import type { ConfirmingMethod } from "./functions.ts";
import { setHighestThreshold } from "./threshold.ts";

const SWITCHES = { S: "authenTransPage_asSwitch_phone", O: "authenTransPage_asSwitch_softOtp" };

/** Shows how payments are confirmed now, and lets the customer switch to the other method. */
export function showMethods(chosen: ConfirmingChoice): void {
  const now = methodInForce(chosen);
  setMethod(chosen, now);
  for (const [method, box] of Object.entries(SWITCHES))
    for (const el of find(box)) el.closest("li")?.classList.toggle("active", method === now);
  if (isLeftToBank(chosen)) setHighestThreshold(chosen);
  bindEvent(SWITCHES.S, "change", () => onPhoneSwitch(chosen));
  bindEvent(SWITCHES.O, "change", () => onSoftTokenSwitch(chosen));
}

/**
 * Sets the switches back to the method in use, when the customer hasn't agreed to a change. If the bank decides on the method, they stay.
 */
export function resetSwitches(chosen: ConfirmingChoice): void {
  if (!isLeftToBank(chosen)) setMethod(chosen, methodInForce(chosen) ?? chosen.method);
}

/** True when the customer has chosen no method, so that the bank decides. */
const isLeftToBank = ({ inForce }: ConfirmingChoice) => ["", "D"].includes(inForce.toUpperCase());

/** Returns the method in use. If the bank decides, that is the text message. A soft token that isn't active can't be in use. */
function methodInForce(chosen: ConfirmingChoice): ConfirmingMethod | undefined {
  const method = chosen.inForce.toUpperCase();
  if (method === "O" && chosen.softToken === "A") return "O";
  return method === "S" || isLeftToBank(chosen) ? "S" : undefined;
}

/** Chooses a method and sets both switches to match. The tapped one has moved already. */
function setMethod(chosen: ConfirmingChoice, method: ConfirmingMethod | undefined): void {
  chosen.method = method;
  for (const [its, box] of Object.entries(SWITCHES)) setValueElement(box, its === method);
}

function onPhoneSwitch(chosen: ConfirmingChoice): void {
  const isOn = chosen.method === "S";
  const canChange = chosen.softToken === "A";
  setMethod(chosen, isOn && canChange ? "O" : "S");
  if (isOn && !canChange) {
    popUp(say("Quý khách phải chọn ít nhất 1 hình thức xác thực giao dịch.", "Please keep one way to confirm your payments."));
  }
}

function onSoftTokenSwitch(chosen: ConfirmingChoice): void {
  if (chosen.method === "O") {
    setMethod(chosen, "S");
    return setHighestThreshold(chosen);
  }
  const step = SOFT_TOKEN_STEPS.find(({ after }) => after.includes(chosen.softToken));
  setMethod(chosen, step ? chosen.method : "O");
  if (step) offerStep(chosen, step);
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
function offerStep(chosen: ConfirmingChoice, { take, question, label }: SoftTokenStep): void {
  const onStatus = (status: string) => {
    chosen.softToken = status;
    if (status === "A") setMethod(chosen, "O");
  };
  confirm(question(), { label: label(), labelClose: getText("common.cancel"), handler: () => take(chosen.visit.here(onStatus)) });
}
