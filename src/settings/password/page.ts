import { runOrder } from "../../backend/order.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { find, showIf } from "../../screen/elements.ts";
import { focus, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { backPage } from "../../screen/pages/back.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { navigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { CHANGE_PASSWORD, CREATE_PASSWORD, type PasswordFlow } from "./flows.ts";
import { showReceipt, whereToCheck, withUserName } from "./result.ts";
import { turnOffPassword } from "./turnOff.ts";

const PAGE = "passSettingPage";
const FIELD = `#${PAGE}_pass`;
const DIGITS = 4;

interface OpenedFlow {
  flow: PasswordFlow;
  /** What the customer has entered so far. Emptied as soon as they leave the page or the password is saved. */
  entries: string[];
}

/** The flow on the page, for the back icon. */
let opened: OpenedFlow | undefined;

/** Opens the page on which the customer sets a settings password of four digits, changes it or turns it off. */
export function openPasswordSettings(): void {
  const visit = startVisit(PAGE);
  loadPage("view/setting-ewallet/pass-setting", () => openMatchingFlow(visit));
}

/** Asks the bank whether the customer has a settings password, and opens the page to set or to change it. */
function openMatchingFlow(visit: Visit): void {
  visit.ask("updateSettingPassword", withUserName({ actionCode: "CHECK_SETTING_PASS" }), {
    done: ({ isDefault, isSetupPassword }) =>
      openFlow(visit, isDefault === "N" && isSetupPassword === "Y" ? CHANGE_PASSWORD : CREATE_PASSWORD),
  });
}

/** Goes back to the entry before, or from the first one to the page before. */
export function goBackOneStep(): void {
  if (!opened?.entries.pop()) return backPage();
  showStep(opened);
  focus(FIELD);
}

function openFlow(visit: Visit, flow: PasswordFlow): void {
  const current: OpenedFlow = { flow, entries: [] };
  opened = current;
  const forget = () => {
    current.entries = [];
    if (current === opened) showStep(current);
  };
  showIf(`.onoff-pass`, flow === CHANGE_PASSWORD);
  for (const field of find(FIELD)) {
    if (!(field instanceof HTMLInputElement)) continue;
    // Set as properties, so that the next opening replaces them
    field.oninput = () => {
      navigationScope().whenOver(forget);
      showDigitMarks(field.value.length);
      if (field.value.length === DIGITS) takeEntry(current, field.value);
    };
    field.onkeydown = ({ key }) => {
      if (key === "Enter" && field.value.length < DIGITS) popUp(missingEntryText(current));
    };
  }
  showStep(current);
  const order = {};
  bindClick(`#${PAGE}_delPassSetting`, () => turnOffPassword(order));
  // The keyboard can't open while native is still handing over the screen
  changePage(PAGE, () => setTimeout(visit.here(focus), 800, FIELD));
}

/** Shows which entry comes next, and empties the field. */
function showStep({ flow, entries }: OpenedFlow): void {
  const text = flow.steps[entries.length];
  setValueElement(`#${PAGE}_label`, text && getText(text));
  setValueElement(FIELD, "");
  showDigitMarks(0);
}

function showDigitMarks(entered: number): void {
  find(`#${PAGE} .ic-pass > span`).forEach((mark, i) => {
    mark.textContent = i < entered ? "●" : "─";
  });
}

function takeEntry(current: OpenedFlow, entered: string): void {
  const { flow, entries } = current;
  if (entries.length < flow.steps.length - 1) {
    entries.push(entered);
    showStep(current);
  } else if (entered === entries.at(-1)) sendPassword(current, entered);
  else popUp(getText("ps.passFail"));
}

function sendPassword(current: OpenedFlow, password: string): void {
  // Closes the keyboard, so that nothing more is typed while the customer waits
  for (const field of find(FIELD)) field.blur();
  runOrder("updateSettingPassword", withUserName(current.flow.request(password, current.entries)), {
    done: () => showReceipt(current.flow.done()),
    whereToCheck: whereToCheck(),
    refused({ resultCode }) {
      // If the bank refuses the new password of a change, the customer enters another
      if (current.flow !== CHANGE_PASSWORD || resultCode !== "WRONG_INPUT") return;
      current.entries.pop();
      showStep(current);
    },
  });
}

const missingEntryText = ({ flow, entries }: OpenedFlow): string =>
  flow === CREATE_PASSWORD && entries.length > 0
    ? say("Vui lòng nhập lại mật khẩu cài đặt", "Please enter the settings password again")
    : say("Vui lòng nhập mật khẩu cài đặt", "Please enter the settings password");
