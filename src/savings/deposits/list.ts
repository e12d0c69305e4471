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
  const groupOf = ({ channel = "" }: Deposit) => groups.find(({ has }) => has(channel));
  const grouped = groups.flatMap((group) => {
    const own = deposits.filter((deposit) => groupOf(deposit) === group);
    return own.length > 0 ? [groupRow(group.name), ...own] : [];
  });
  const places = safe`${getText("common.account_no")}<br>${getText("bankService.savings.TermDeposit.viewinfo.expiredDate")}`;
  const found = groups.length > 0 ? grouped : deposits;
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

const rowOf = ({ accountNo, endDate, tdAmount }: Deposit): Safe =>
  numberRow({ left: accountNo, belowLeft: endDate, right: amountIn(tdAmount) });

const NO_PICTURE = "ic/ic_png/ic_avater.png";

function ownerRow({ avatar = "", customerName }: DepositList): Safe {
  const picture = avatar && isPicture(avatar) ? avatar : NO_PICTURE;
  const label = getText("bankService.savings.TermDeposit.viewinfo.owner");
  return safe`<li class="row"><img class="tile" src="${picture}" alt=""><span><span class="hint">${label}</span><b>${customerName}</b></span></li>`;
}
