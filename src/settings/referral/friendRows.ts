import { isPictureAddress, joinHtml, type SafeHtml, safe } from "../../core/markup.ts";
import { isEmptyText } from "../../core/values.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { amountOrBlank } from "../../screen/facts.ts";
import { emptyRow, headRow, listRow } from "../../screen/lists/listRows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Friend } from "./functions.ts";

/** A choice of which friends the list shows. */
export interface FriendFilter {
  code: string;
  vi: string;
  en: string;
  matches(friend: Friend): boolean;
}

export const ALL_FRIENDS: FriendFilter = { code: "0", vi: "Tất cả", en: "All", matches: () => true };
const REGISTERED: FriendFilter = { code: "1", vi: "Đã đăng ký", en: "Registered", matches: ({ bonus }) => isEmptyText(bonus) };
const PAID: FriendFilter = { code: "2", vi: "Đã thanh toán", en: "Paid", matches: ({ bonus }) => (readMoney(bonus) ?? 0) > 0 };

export const FILTERS: readonly FriendFilter[] = [ALL_FRIENDS, REGISTERED, PAID];

/** Returns the rows for the friends whom the customer has referred, or a row which says that there are none. */
export function makeFriendRows(friends: Friend[]): SafeHtml {
  if (friends.length === 0) return emptyRow(getText("auto_payment.listNull"));
  const when = safe`${getText("common.phone_number")}<br>${say("Thời gian", "When")}`;
  return joinHtml(headRow(when, say("Thưởng (đ)", "Reward (d)"), getText("common.status")), ...friends.map(makeFriendRow));
}

function makeFriendRow(friend: Friend): SafeHtml {
  const { inviteTimeCreate, primaryPhone, fullName, bonus, bonusStatusImage, fromSystemImage } = friend;
  const status = [PAID, REGISTERED].find(({ matches }) => matches(friend));
  return listRow({
    left: safe`<b>${primaryPhone}</b>`,
    belowLeft: safe`${fullName}<br>${makeIcon(fromSystemImage)} ${inviteTimeCreate}`,
    right: amountOrBlank(bonus || 0),
    belowRight: makeIcon(bonusStatusImage, status && say(status.vi, status.en)),
  });
}

const makeIcon = (address = "", name = ""): SafeHtml =>
  isPictureAddress(address) ? safe`<img class="mark" src="${address}" alt="${name}">` : safe``;
