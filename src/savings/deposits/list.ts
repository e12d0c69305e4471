import { isPictureAddress, isSafe, type SafeHtml, safe } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import type { Deposit, DepositList } from "../../customer/deposits.ts";
import { find, findIn } from "../../screen/elements.ts";
import { amountOrBlank } from "../../screen/facts.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { emptyRow, groupRow, headRow, numberRow } from "../../screen/lists/listRows.ts";
import { fillLongList, parseRow } from "../../screen/lists/longList.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";

interface ListOptions {
  amountTitle: string;
  /** True to begin the list with the owner's picture and name. */
  owner?: boolean;
  /** Groups the deposits by where they were opened. */
  channels?: Channels;
}

/** The channels in which deposits were opened, each with a pattern for the bank's code. A deposit without a match comes from a branch. */
export type Channels = [name: string, codes: RegExp][];

/** Returns the channels for grouping deposits: wallet (`walletCodes`) and internet banking. Other deposits count as opened at a branch. */
export const walletAndBankChannels = (walletCodes = /PN/): Channels => [
  [getText("common.PN"), walletCodes],
  [getText("common.IB"), /IB/],
];

export const channelName = (channels: Channels, { channel = "" }: Deposit): string =>
  channels.find(([, codes]) => codes.test(channel))?.[0] ?? branchName();

const branchName = (): string => getText("bankService.savings.TermDeposit.viewinfo.taiquay");

/**
 * Fills a page's `#<page>_list` with deposits, and `#<page>_total` with the bank's total. `onPick` runs with the deposit that the customer
 * taps. `options` has the title of the amount column, and can add the owner and headings for where the deposits were opened.
 */
export function fillDeposits(page: string, answer: DepositList, options: ListOptions, onPick: (deposit: Deposit) => void): void {
  const { amountTitle, owner, channels } = options;
  const deposits = toArray(answer.coreAccounts);
  const heading = safe`${getText("common.account_no")}<br>${getText("bankService.savings.TermDeposit.viewinfo.expiredDate")}`;
  const found = channels ? withHeadings(deposits, channels) : deposits;
  const rows = [
    ...(owner ? [ownerRow(answer)] : []),
    ...(found.length > 0 ? [headRow(heading, amountTitle), ...found] : [emptyRow()]),
  ];

  const elementOf = (row: SafeHtml | Deposit) => {
    if (isSafe(row)) return parseRow(row);
    const element = parseRow(depositRow(row));
    bindClick(findIn(element, "button"), () => onPick(row));
    return element;
  };
  for (const list of find(`#${page}_list`)) fillLongList(list, rows, elementOf);
  writeValue(`#${page}_total`, answer.formattedTotalAmount);
}

const withHeadings = (deposits: Deposit[], channels: Channels): (SafeHtml | Deposit)[] =>
  groupByChannel(deposits, channels).flatMap(([name, own]) => (own.length > 0 ? [groupRow(name), ...own] : []));

/** Returns each channel's name with the deposits opened in it, perhaps none. Deposits opened at a branch come last. */
export function groupByChannel(deposits: Deposit[], channels: Channels): [name: string, own: Deposit[]][] {
  const names = deposits.map((deposit) => channelName(channels, deposit));
  return [...channels.map(([name]) => name), branchName()].map((name) => [name, deposits.filter((_, i) => names[i] === name)]);
}

const depositRow = ({ accountNo, endDate, tdAmount }: Deposit): SafeHtml =>
  numberRow({ left: accountNo, belowLeft: endDate, right: amountOrBlank(tdAmount) });

const NO_PICTURE = "ic/ic_png/ic_avater.png";

function ownerRow({ avatar = "", customerName }: DepositList): SafeHtml {
  const picture = avatar && isPictureAddress(avatar) ? avatar : NO_PICTURE;
  const label = getText("bankService.savings.TermDeposit.viewinfo.owner");
  return safe`<li class="row"><img class="tile" src="${picture}" alt=""><span><span class="hint">${label}</span><b>${customerName}</b></span></li>`;
}
