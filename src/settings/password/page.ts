import { runOrder } from "../../backend/order.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { find, showIf } from "../../screen/elements.ts";
import { focusInput, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { goBack } from "../../screen/pages/back.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { navigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { openPasswordReceipt, withUserName } from "./result.ts";
import { CHANGE_PASSWORD, CREATE_PASSWORD, type PasswordTask } from "./tasks.ts";
import { turnOffPassword } from "./turnOff.ts";

const PAGE = "passSettingPage";
const FIELD = `#${PAGE}_pass`;
const DIGITS = 4;

interface OpenTask {
  task: PasswordTask;
  /** The passwords entered in the steps so far. Emptied as soon as the customer leaves the page. */
  entered: string[];
}

/** The task on the page, for the back icon. */
let opened: OpenTask | undefined;

/** Opens the page on which the customer sets, changes or turns off the four-digit password that protects their settings. */
export function openPasswordSettings(): void {
  const visit = startVisit(PAGE);
  loadView("view/setting-ewallet/pass-setting", () => openMatchingTask(visit));
}

/** Asks the bank whether the customer has a settings password, and opens the page to set or to change it. */
function openMatchingTask(visit: Visit): void {
  visit.ask("updateSettingPassword", withUserName({ actionCode: "CHECK_SETTING_PASS" }), {
    done: ({ isDefault, isSetupPassword }) =>
      openTask(visit, isDefault === "N" && isSetupPassword === "Y" ? CHANGE_PASSWORD : CREATE_PASSWORD),
  });
}

/** Goes back one step on the page for the password that protects the settings, or from the first step to the previous page. */
export function goBackOneStep(): void {
  if (!opened?.entered.pop()) return goBack();
  showStep(opened);
  focusInput(FIELD);
}

function openTask(visit: Visit, task: PasswordTask): void {
  const current: OpenTask = { task, entered: [] };
  opened = current;
  const forget = () => {
    current.entered = [];
    if (current === opened) showStep(current);
  };
  showIf(`.onoff-pass`, task === CHANGE_PASSWORD);
  for (const field of find(FIELD)) {
    if (!(field instanceof HTMLInputElement)) continue;
    // Set as properties, so that the next opening replaces them
    field.oninput = () => {
      navigationScope().whenOver(forget);
      showDigitMarks(field.value.length);
      if (field.value.length === DIGITS) takeDigits(current, field.value);
    };
    field.onkeydown = ({ key }) => {
      if (key === "Enter" && field.value.length < DIGITS) popUp(missingDigitsText(current));
    };
  }
  showStep(current);
  const order = {};
  bindClick(`#${PAGE}_delPassSetting`, () => turnOffPassword(order));
  // The keyboard can't open while native is still handing over the screen
  changePage(PAGE, () => setTimeout(visit.unlessLeft(focusInput), 800, FIELD));
}

/** Shows what the customer has to enter next, and empties the field. */
function showStep({ task, entered }: OpenTask): void {
  const text = task.steps[entered.length];
  writeValue(`#${PAGE}_label`, text && getText(text));
  writeValue(FIELD, "");
  showDigitMarks(0);
}

function showDigitMarks(count: number): void {
  find(`#${PAGE} .ic-pass > span`).forEach((mark, i) => {
    mark.textContent = i < count ? "●" : "─";
  });
}

function takeDigits(current: OpenTask, password: string): void {
  const { task, entered } = current;
  if (entered.length < task.steps.length - 1) {
    entered.push(password);
    showStep(current);
  } else if (password === entered.at(-1)) sendPassword(current, password);
  else popUp(getText("ps.passFail"));
}

function sendPassword(current: OpenTask, password: string): void {
  // Closes the keyboard, so that nothing more is typed while the customer waits
  for (const field of find(FIELD)) field.blur();
  runOrder("updateSettingPassword", withUserName(current.task.makeRequest(password, current.entered)), {
    done: () => openPasswordReceipt(current.task.successText()),
    whereToCheck: current.task.whereToCheck(),
    beforeRefusalShown({ resultCode }) {
      // This code refuses only the new password. After any other refusal the customer starts again, as the old one may be wrong
      current.entered = resultCode === "WRONG_INPUT" ? current.entered.slice(0, -1) : [];
      showStep(current);
    },
  });
}

const missingDigitsText = ({ task, entered }: OpenTask): string =>
  task === CREATE_PASSWORD && entered.length > 0
    ? say("Vui lòng nhập lại mật khẩu cài đặt", "Please enter the settings password again")
    : say("Vui lòng nhập mật khẩu cài đặt", "Please enter the settings password");
