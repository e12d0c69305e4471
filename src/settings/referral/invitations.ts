import { runOrder } from "../../backend/order.ts";
import type { Visit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { format } from "../../core/values.ts";
import { pickContact } from "../../native/pickers.ts";
import { find, showIf } from "../../screen/elements.ts";
import { clearElement, readField, readFieldForBank, setValueElement } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { isPageShown } from "../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";

const OWN_CODE = "#shareMRVPage_user";
const REFERRER = "#shareMRVPage_addUserInvite_mrvh";
const FRIEND = "#shareMRVPage_importPhone";

/** Fills the tab on which the customer invites friends and says who has invited them. */
export function showInvitations(visit: Visit): void {
  const reload = () => showInvitations(visit);
  let code = "";
  for (const field of [OWN_CODE, REFERRER, FRIEND]) clearElement(field);
  const showCode = (own?: string | number) => {
    // If the customer has begun to type another code, that stays
    const isUntouched = readFieldForBank(OWN_CODE) === code;
    code = String(own ?? "");
    if (isUntouched) setValueElement(OWN_CODE, code);
  };
  visit.load(
    "getStatusEditable",
    {},
    {
      about: "own code",
      dialog: DIALOG_MODE.HIDDEN,
      done: ({ editable, UserInviteCode }) => showCode(String(editable) === "true" ? user().name : UserInviteCode),
    },
  );
  visit.load(
    "getInviteUserInfo",
    {},
    {
      about: "referrers",
      dialog: DIALOG_MODE.HIDDEN,
      done: ({ infoUserInvite, infoUserInviteMRV }) => showReferrers(infoUserInvite, infoUserInviteMRV),
      failed: (answer) => ["NotFound", "404"].includes(String(answer?.resultCode)) && showReferrers(),
    },
  );
  const restore = () => setValueElement(OWN_CODE, code);
  bindEvent(OWN_CODE, "change", () => {
    // The typing also ends when the page closes or is opened anew
    if (isPageShown("shareMRVPage") && readFieldForBank(OWN_CODE) !== code) askToChangeCode(restore, reload);
    else restore();
  });
  bindClick("#shareMRVPage_addUserInviteCode_mrvh", () => saveReferrer(readField(REFERRER), reload));
  bindClick("#shareMRVPage_sendRequestInvite", sendReminder);
  for (const [button, field] of [
    ["#shareMRVPage_contactCode_mrvh", REFERRER],
    ["#shareMRVPage_contactPhone", FRIEND],
  ]) {
    bindClick(button, () => pickContact(visit.here(({ phone }) => phone && setValueElement(field, phone))));
  }
}

/**
 * Tells the bank which friend has invited the customer. `saved` runs once the customer has read that this has worked. If the code
 * is missing, tells them instead.
 */
export function saveReferrer(code: string, saved: () => void): void {
  if (!code) return popUp(say("Quý khách chưa nhập mã người giới thiệu", "Please enter your friend's code"));
  runOrder(
    "addUserInvite",
    {
      userName: user().name,
      userMobile: code,
      inviteCustId: user().custId,
      inviteUniqueValue: user().customer.uniqueValue,
    },
    {
      done: () =>
        showDoneNotice(say("Quý khách đã nhập mã người giới thiệu thành công", "Your friend's code has been saved"), saved),
      whereToCheck: whereToCheck(),
    },
  );
}

function showReferrers(toWallet?: string, toApp?: string): void {
  for (const [box, who] of [
    ["shareMRVPage_user_introduce", toWallet],
    ["shareMRVPage_user_introduce_mrvh", toApp],
  ]) {
    setValueElement(box, who);
    for (const el of find(box)) el.closest("section")?.toggleAttribute("hidden", !who);
  }
  showIf("shareMRVPage_nameReferrer", !toApp);
}

/** Asks whether to change the customer's own code to the one typed, and has the bank change it. `restore` runs if they don't agree. */
function askToChangeCode(restore: () => void, changed: () => void): void {
  const inviteCode = readFieldForBank(OWN_CODE);
  if (!inviteCode) return;
  const question = say(
    "Quý khách có chắc chắn muốn thay đổi mã giới thiệu? Chú ý: Mã giới thiệu chỉ được thay đổi 1 lần duy nhất",
    "Are you sure you want to change your code? Please note: it can be changed only once",
  );
  const change = () =>
    runOrder(
      "editInviteCode",
      { inviteCode },
      {
        done: () => showDoneNotice(say("Mã giới thiệu của Quý khách đã được thay đổi", "Your code has been changed"), changed),
        whereToCheck: whereToCheck(),
      },
    );
  confirm(question, {
    handler: change,
    labelClose: getText("wl.cancel"),
    handlerClose: restore,
  });
}

/** Has the bank remind a friend to say that the customer has invited them. */
function sendReminder(): void {
  const shown = cleanPhoneNumber(readFieldForBank(FRIEND));
  setValueElement(FRIEND, shown);
  const mobilePhone = shown.replace(/^84/, "0");
  if (!mobilePhone) return popUp(say("Quý khách chưa nhập số điện thoại", "Please enter your friend's number"));
  const text = say(
    "Quý khách đã gửi lời nhắc tới người dùng có số điện thoại {0}",
    "Your reminder is on its way to the customer with the number {0}",
  );
  runOrder(
    "sendRequestInvite",
    { mobilePhone },
    {
      done: () => showDoneNotice(format(text, mobilePhone), () => clearElement(FRIEND)),
      whereToCheck: say(
        "Quý khách vui lòng xem danh sách bạn bè trước khi nhắc lại.",
        "Please look at the list of your friends before you remind them again.",
      ),
    },
  );
}

/** Returns a phone number or code with letters and digits only, and with "0" for the country code "+84". */
export const cleanPhoneNumber = (text: string): string => text.replace("+84", "0").replace(/[^a-z0-9]/gi, "");

/** Returns the text on where to look when the outcome is unknown, as each code can be saved only once. */
const whereToCheck = () =>
  say(
    "Quý khách vui lòng xem lại mã giới thiệu trước khi thử lại.",
    "Please look at the codes under “Refer a friend” before you try again.",
  );

const showDoneNotice = (text: string, handler: () => void) =>
  showPersistentNotice(text, { title: getText("common.success"), label: getText("common.close"), handler });
