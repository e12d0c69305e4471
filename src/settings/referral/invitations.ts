import { runOrder } from "../../backend/order.ts";
import type { Visit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { format } from "../../core/values.ts";
import { pickContact } from "../../native/pickers.ts";
import { find, showIf } from "../../screen/elements.ts";
import { clearElement, setValueElement, textOn, typedIn } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { isPageShown } from "../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";

const OWN_CODE = "#shareMRVPage_user";
const REFERRER = "#shareMRVPage_addUserInvite_mrvh";
const FRIEND = "#shareMRVPage_importPhone";

/** Fills the tab on which the customer invites friends, and names the one who invited them. */
export function offerInvitations(visit: Visit): void {
  const again = () => offerInvitations(visit);
  let code = "";
  for (const field of [OWN_CODE, REFERRER, FRIEND]) clearElement(field);
  const showCode = (own?: string | number) => {
    // Whoever has begun to write another one goes on
    const isUntouched = textOn(OWN_CODE) === code;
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
    // The typing also ends when the page goes, or is opened anew
    if (isPageShown("shareMRVPage") && textOn(OWN_CODE) !== code) changeCode(restore, again);
    else restore();
  });
  bindClick("#shareMRVPage_addUserInviteCode_mrvh", () => nameReferrer(typedIn(REFERRER), again));
  bindClick("#shareMRVPage_sendRequestInvite", remind);
  for (const [button, field] of [
    ["#shareMRVPage_contactCode_mrvh", REFERRER],
    ["#shareMRVPage_contactPhone", FRIEND],
  ]) {
    bindClick(button, () => pickContact(visit.here(({ phone }) => phone && setValueElement(field, phone))));
  }
}

/** Names the friend who has brought the customer along. */
export function nameReferrer(code: string, then: () => void): void {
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
      done: () => sayDone(say("Quý khách đã nhập mã người giới thiệu thành công", "Your friend's code has been saved"), then),
      look: lookAtReferrals(),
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

/** The customer has left the field with another code in it. */
function changeCode(restore: () => void, changed: () => void): void {
  const inviteCode = textOn(OWN_CODE);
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
        done: () => sayDone(say("Mã giới thiệu của Quý khách đã được thay đổi", "Your code has been changed"), changed),
        look: lookAtReferrals(),
      },
    );
  confirm(question, {
    handler: change,
    labelClose: getText("wl.cancel"),
    handlerClose: restore,
  });
}

/** Asks a friend to say that the customer has brought them along. */
function remind(): void {
  const shown = formatInviteCode(textOn(FRIEND));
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
      done: () => sayDone(format(text, mobilePhone), () => clearElement(FRIEND)),
      look: say(
        "Quý khách vui lòng xem danh sách bạn bè trước khi nhắc lại.",
        "Please look at the list of your friends before you remind them again.",
      ),
    },
  );
}

/** A phone number without its country's sign and whatever else stands between the digits. */
export const formatInviteCode = (text: string): string => text.replace("+84", "0").replace(/[^a-z0-9]/gi, "");

/** Both codes can be given only once. */
const lookAtReferrals = () =>
  say(
    "Quý khách vui lòng xem lại mã giới thiệu trước khi thử lại.",
    "Please look at the codes under “Refer a friend” before you try again.",
  );

const sayDone = (text: string, handler: () => void) =>
  showPersistentNotice(text, { title: getText("common.success"), label: getText("common.close"), handler });
