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
import { CHANGE, CREATE, type Flow } from "./flows.ts";
import { lookAtPassword, ofCustomer, showDone } from "./result.ts";
import { turnOff } from "./turnOff.ts";

const PAGE = "passSettingPage";
const FIELD = `#${PAGE}_pass`;
const DIGITS = 4;

interface Opened {
  flow: Flow;
  /** The steps that are done. Forgotten as soon as the customer leaves, or has what they came for. */
  entries: string[];
}

/** The page's own way back works on it. */
let opened: Opened | undefined;

/** Lets the customer set a password of four digits, change the one that is set, or turn it off. */
export function openPassword(): void {
  const visit = startVisit(PAGE);
  loadPage("view/setting-ewallet/pass-setting", () => openAsSet(visit));
}

/** Begins with what the customer has at the bank. */
function openAsSet(visit: Visit): void {
  visit.ask("updateSettingPassword", ofCustomer({ actionCode: "CHECK_SETTING_PASS" }), {
    done: ({ isDefault, isSetupPassword }) => open(visit, isDefault === "N" && isSetupPassword === "Y" ? CHANGE : CREATE),
  });
}

/** The back icon leads through the steps, and from the first one out. */
export function actionBack(): void {
  if (!opened?.entries.pop()) return backPage();
  showStep(opened);
  focus(FIELD);
}

function open(visit: Visit, flow: Flow): void {
  const now: Opened = { flow, entries: [] };
  opened = now;
  const forget = () => {
    now.entries = [];
    if (now === opened) showStep(now);
  };
  showIf(`.onoff-pass`, flow === CHANGE);
  for (const field of find(FIELD)) {
    if (!(field instanceof HTMLInputElement)) continue;
    // Properties, so that the next opening replaces them
    field.oninput = () => {
      navigationScope().whenOver(forget);
      drawMarks(field.value.length);
      if (field.value.length === DIGITS) take(now, field.value);
    };
    field.onkeydown = ({ key }) => {
      if (key === "Enter" && field.value.length < DIGITS) popUp(whatIsMissing(now));
    };
  }
  showStep(now);
  const order = {};
  bindClick(`#${PAGE}_delPassSetting`, () => turnOff(order));
  // While native hands the screen over, no keyboard comes up
  changePage(PAGE, () => setTimeout(visit.here(focus), 800, FIELD));
}

/** Asks for the next entry. Nothing of the last one stays in the field. */
function showStep({ flow, entries }: Opened): void {
  const text = flow.steps[entries.length];
  setValueElement(`#${PAGE}_label`, text && getText(text));
  setValueElement(FIELD, "");
  drawMarks(0);
}

function drawMarks(entered: number): void {
  find(`#${PAGE} .ic-pass > span`).forEach((mark, i) => {
    mark.textContent = i < entered ? "●" : "─";
  });
}

function take(now: Opened, entered: string): void {
  const { flow, entries } = now;
  if (entries.length < flow.steps.length - 1) {
    entries.push(entered);
    showStep(now);
  } else if (entered === entries.at(-1)) send(now, entered);
  else popUp(getText("ps.passFail"));
}

function send(now: Opened, password: string): void {
  // Nothing more is typed while the customer waits
  for (const field of find(FIELD)) field.blur();
  runOrder("updateSettingPassword", ofCustomer(now.flow.request(password, now.entries)), {
    done: () => showDone(now.flow.done()),
    look: lookAtPassword(),
    refused({ resultCode }) {
      // Only a change whose new password the bank doesn't take goes a step back
      if (now.flow !== CHANGE || resultCode !== "WRONG_INPUT") return;
      now.entries.pop();
      showStep(now);
    },
  });
}

const whatIsMissing = ({ flow, entries }: Opened): string =>
  flow === CREATE && entries.length > 0
    ? say("Vui lòng nhập lại mật khẩu cài đặt", "Please enter the settings password again")
    : say("Vui lòng nhập mật khẩu cài đặt", "Please enter the settings password");
