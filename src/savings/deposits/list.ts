import { isPicture, isSafe, type Safe, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import type { Deposit, DepositList } from "../../customer/deposits.ts";
import { find, findIn } from "../../screen/elements.ts";
import { amountIn } from "../../screen/facts.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { emptyRow, groupRow, headRow, numberRow } from "../../screen/lists/listRows.ts";
import { fillLongList, rowFrom } from "../../screen/lists/longList.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";

interface ListLook {
  amountTitle: string;
  /** Begins with the owner's picture and name. */
  owner?: boolean;
  /** Without them the list has no headings. */
  channels?: Channels;
}

/** Names for where a deposit was opened, in their order, each with what its channel holds. Any other was opened at a counter. */
export type Channels = [name: string, holds: RegExp][];

export const walletOrBank = (ofWallet = /PN/): Channels => [
  [getText("common.PN"), ofWallet],
  [getText("common.IB"), /IB/],
];

export const openedThrough = (channels: Channels, { channel = "" }: Deposit): string =>
  channels.find(([, holds]) => holds.test(channel))?.[0] ?? counter();

const counter = (): string => getText("bankService.savings.TermDeposit.viewinfo.taiquay");

/** Fills the list of a page and the total in its bar. A tap on a deposit opens it. */
export function showDeposits(page: string, answer: DepositList, look: ListLook, open: (deposit: Deposit) => void): void {
  const { amountTitle, owner, channels } = look;
  const deposits = toArrayObject(answer.coreAccounts);
  const places = safe`${getText("common.account_no")}<br>${getText("bankService.savings.TermDeposit.viewinfo.expiredDate")}`;
  const found = channels ? grouped(deposits, channels) : deposits;
  const rows = [
    ...(owner ? [ownerRow(answer)] : []),
    ...(found.length > 0 ? [headRow(places, amountTitle), ...found] : [emptyRow()]),
  ];

  const elementOf = (row: Safe | Deposit) => {
    if (isSafe(row)) return rowFrom(row);
    const element = rowFrom(rowOf(row));
    bindClick(findIn(element, "button"), () => open(row));
    return element;
  };
  for (const list of find(`#${page}_list`)) fillLongList(list, rows, elementOf);
  setValueElement(`#${page}_total`, answer.formattedTotalAmount);
}

const grouped = (deposits: Deposit[], channels: Channels): (Safe | Deposit)[] =>
  byChannel(deposits, channels).flatMap(([name, own]) => (own.length > 0 ? [groupRow(name), ...own] : []));

/** The names in their order, each with the deposits that were opened there. */
export function byChannel(deposits: Deposit[], channels: Channels): [name: string, own: Deposit[]][] {
  const places = deposits.map((deposit) => openedThrough(channels, deposit));
  return [...channels.map(([name]) => name), counter()].map((name) => [name, deposits.filter((_, i) => places[i] === name)]);
}

const rowOf = ({ accountNo, endDate, tdAmount }: Deposit): Safe =>
  numberRow({ left: accountNo, belowLeft: endDate, right: amountIn(tdAmount) });

const NO_PICTURE = "ic/ic_png/ic_avater.png";

function ownerRow({ avatar = "", customerName }: DepositList): Safe {
  const picture = avatar && isPicture(avatar) ? avatar : NO_PICTURE;
  const label = getText("bankService.savings.TermDeposit.viewinfo.owner");
  return safe`<li class="row"><img class="tile" src="${picture}" alt=""><span><span class="hint">${label}</span><b>${customerName}</b></span></li>`;
}
