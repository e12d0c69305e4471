import { activateSoftToken, registerSoftToken } from "../../native/softToken.ts";
import { find } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Chosen } from "./chosen.ts";
import type { Method } from "./functions.ts";
import { chooseMost } from "./threshold.ts";

const SWITCHES = { S: "authenTransPage_asSwitch_phone", O: "authenTransPage_asSwitch_softOtp" };

/** Shows how payments are confirmed now, and lets the customer switch to the other way. */
export function offerMethods(chosen: Chosen): void {
  const now = methodInForce(chosen);
  switchTo(chosen, now);
  for (const [method, box] of Object.entries(SWITCHES))
    for (const el of find(box)) el.closest("li")?.classList.toggle("active", method === now);
  if (isLeftToBank(chosen)) chooseMost(chosen);
  bindEvent(SWITCHES.S, "change", () => tapPhone(chosen));
  bindEvent(SWITCHES.O, "change", () => tapSoftToken(chosen));
}

/** The customer has thought better of it. */
export function switchBack(chosen: Chosen): void {
  if (!isLeftToBank(chosen)) switchTo(chosen, methodInForce(chosen) ?? chosen.method);
}

const isLeftToBank = ({ inForce }: Chosen) => ["", "D"].includes(inForce.toUpperCase());

/** The bank by itself sends text messages. A soft token that isn't active can't be in use. */
function methodInForce(chosen: Chosen): Method | undefined {
  const method = chosen.inForce.toUpperCase();
  if (method === "O" && chosen.softToken === "A") return "O";
  return method === "S" || isLeftToBank(chosen) ? "S" : undefined;
}

/** A tap has moved its switch already: both follow what is chosen. */
function switchTo(chosen: Chosen, method: Method | undefined): void {
  chosen.method = method;
  for (const [its, box] of Object.entries(SWITCHES)) setValueElement(box, its === method);
}

function tapPhone(chosen: Chosen): void {
  const isOn = chosen.method === "S";
  const canChange = chosen.softToken === "A";
  switchTo(chosen, isOn && canChange ? "O" : "S");
  if (isOn && !canChange) {
    popUp(say("Quý khách phải chọn ít nhất 1 hình thức xác thực giao dịch.", "Please keep one way to confirm your payments."));
  }
}

function tapSoftToken(chosen: Chosen): void {
  if (chosen.method === "O") {
    switchTo(chosen, "S");
    return chooseMost(chosen);
  }
  const step = STEPS.find(({ after }) => after.includes(chosen.softToken));
  switchTo(chosen, step ? chosen.method : "O");
  if (step) offer(chosen, step);
}

interface Step {
  /** The letters of those who have yet to take it. */
  after: string[];
  take: typeof registerSoftToken;
  question(): string;
  label(): string;
}

/** What comes before the first use of the soft token. */
const STEPS: Step[] = [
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

function offer(chosen: Chosen, { take, question, label }: Step): void {
  const told = (status: string) => {
    chosen.softToken = status;
    if (status === "A") switchTo(chosen, "O");
  };
  confirm(question(), { label: label(), labelClose: getText("common.cancel"), handler: () => take(chosen.visit.here(told)) });
}
