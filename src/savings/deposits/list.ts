import { isPicture, isSafe, type Safe, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import type { Deposit, DepositList } from "../../customer/deposits.ts";
import { find, findIn } from "../../screen/elements.ts";
import { amountOrBlank } from "../../screen/facts.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { emptyRow, groupRow, headRow, numberRow } from "../../screen/lists/listRows.ts";
import { fillLongList, rowFrom } from "../../screen/lists/longList.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";

interface ListOptions {
  amountTitle: string;
  /** True to begin the list with the owner's picture and name. */
  owner?: boolean;
  /** Groups the deposits by where they were opened. Without it the list has no headings. */
  channels?: Channels;
}

/** Names for where a deposit was opened, each with a pattern for the bank's channel code. No match means at a counter. */
export type Channels = [name: string, holds: RegExp][];

/** Returns the names for deposits opened in the wallet and in internet banking. */
export const walletAndBankChannels = (ofWallet = /PN/): Channels => [
  [getText("common.PN"), ofWallet],
  [getText("common.IB"), /IB/],
];

/** Returns the name of the place where a deposit was opened. */
export const channelName = (channels: Channels, { channel = "" }: Deposit): string =>
  channels.find(([, holds]) => holds.test(channel))?.[0] ?? counterName();

const counterName = (): string => getText("bankService.savings.TermDeposit.viewinfo.taiquay");

/** Fills a page's list of deposits and the total in its bar. `open` runs with the deposit that the customer taps. */
export function showDeposits(page: string, answer: DepositList, options: ListOptions, open: (deposit: Deposit) => void): void {
  const { amountTitle, owner, channels } = options;
  const deposits = toArrayObject(answer.coreAccounts);
  const places = safe`${getText("common.account_no")}<br>${getText("bankService.savings.TermDeposit.viewinfo.expiredDate")}`;
  const found = channels ? withHeadings(deposits, channels) : deposits;
  const rows = [
    ...(owner ? [ownerRow(answer)] : []),
    ...(found.length > 0 ? [headRow(places, amountTitle), ...found] : [emptyRow()]),
  ];

  const elementOf = (row: Safe | Deposit) => {
    if (isSafe(row)) return rowFrom(row);
    const element = rowFrom(depositRow(row));
    bindClick(findIn(element, "button"), () => open(row));
    return element;
  };
  for (const list of find(`#${page}_list`)) fillLongList(list, rows, elementOf);
  setValueElement(`#${page}_total`, answer.formattedTotalAmount);
}

const withHeadings = (deposits: Deposit[], channels: Channels): (Safe | Deposit)[] =>
  groupByChannel(deposits, channels).flatMap(([name, own]) => (own.length > 0 ? [groupRow(name), ...own] : []));

/** Groups deposits by where they were opened, in the order of `channels` and with the counter last. Groups may be empty. */
export function groupByChannel(deposits: Deposit[], channels: Channels): [name: string, own: Deposit[]][] {
  const places = deposits.map((deposit) => channelName(channels, deposit));
  return [...channels.map(([name]) => name), counterName()].map((name) => [name, deposits.filter((_, i) => places[i] === name)]);
}

const depositRow = ({ accountNo, endDate, tdAmount }: Deposit): Safe =>
  numberRow({ left: accountNo, belowLeft: endDate, right: amountOrBlank(tdAmount) });

const NO_PICTURE = "ic/ic_png/ic_avater.png";

function ownerRow({ avatar = "", customerName }: DepositList): Safe {
  const picture = avatar && isPicture(avatar) ? avatar : NO_PICTURE;
  const label = getText("bankService.savings.TermDeposit.viewinfo.owner");
  return safe`<li class="row"><img class="tile" src="${picture}" alt=""><span><span class="hint">${label}</span><b>${customerName}</b></span></li>`;
}
