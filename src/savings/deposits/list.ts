import { isPicture, type Safe, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import type { Deposit, DepositList } from "../../customer/deposits.ts";
import { findIn } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { amountIn, emptyRow, groupRow, headRow, numberRow } from "../../screen/lists/listRows.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";

/** Deposits are listed by where they were opened. */
export interface Group {
  name: string;
  has(channel: string): boolean;
}

interface ListLook {
  amountTitle: string;
  /** The first that takes a deposit has it; the last takes what is left. Without any the list has no headings. */
  groups: Group[];
  /** Begins with the owner's picture and name. */
  owner?: boolean;
}

const counter = (): Group => ({
  name: getText("bankService.savings.TermDeposit.viewinfo.taiquay"),
  has: () => true,
});

export const onlineOrCounter = (): Group[] => [
  { name: "Online", has: (channel) => /MRV_PN|MRV_IB|PNONLINE/.test(channel) },
  counter(),
];

/** The wallet, the digital bank, the counter. What else belongs to the wallet differs by service. */
export const byChannel = (ofWallet = /PN/): Group[] => [
  { name: getText("common.PN"), has: (channel) => ofWallet.test(channel) },
  { name: getText("common.IB"), has: (channel) => channel.includes("IB") },
  counter(),
];

/** Fills the list of a page and the total in its bar. A tap on a deposit opens it. */
export function showDeposits(page: string, answer: DepositList, look: ListLook, open: (deposit: Deposit) => void): void {
  const { amountTitle, groups, owner } = look;
  const deposits = toArrayObject(answer.coreAccounts);
  const groupOf = (deposit?: Deposit) => deposit && groups.find(({ has }) => has(deposit.channel ?? ""));
  const listed = groups.length ? groups.flatMap((group) => deposits.filter((one) => groupOf(one) === group)) : deposits;
  const rows = listed.map((deposit, i) => {
    const group = groupOf(deposit);
    return safe`${group && group !== groupOf(listed[i - 1]) && groupRow(group.name)}${rowOf(deposit)}`;
  });
  const places = safe`${getText("common.account_no")}<br>${getText("bankService.savings.TermDeposit.viewinfo.expiredDate")}`;
  setValueElement(
    `#${page}_list`,
    safe`${owner && ownerRow(answer)}${rows.length > 0 ? [headRow(places, amountTitle), ...rows] : emptyRow()}`,
  );
  setValueElement(`#${page}_total`, answer.formattedTotalAmount);

  const buttons = findIn(`#${page}_list`, "li > button");
  bindClick(buttons, (button) => {
    const deposit = listed[buttons.indexOf(button)];
    if (deposit) open(deposit);
  });
}

const rowOf = ({ accountNo, endDate, tdAmount }: Deposit): Safe =>
  numberRow({ left: accountNo, belowLeft: endDate, right: amountIn(tdAmount) });

const NO_PICTURE = "ic/ic_png/ic_avater.png";

function ownerRow({ avatar = "", customerName }: DepositList): Safe {
  const picture = avatar && isPicture(avatar) ? avatar : NO_PICTURE;
  const label = getText("bankService.savings.TermDeposit.viewinfo.owner");
  return safe`<li class="row"><img class="tile" src="${picture}" alt=""><span><span class="hint">${label}</span><b>${customerName}</b></span></li>`;
}
