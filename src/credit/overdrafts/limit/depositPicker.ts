import { join, safe } from "../../../core/markup.ts";
import { toArrayObject } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import { findIn } from "../../../screen/elements.ts";
import { amountIn } from "../../../screen/facts.ts";
import { setValueElement } from "../../../screen/fields/fields.ts";
import { isTicked, tick } from "../../../screen/fields/marks.ts";
import { emptyRow, groupRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindEvent } from "../../../screen/taps/taps.ts";
import { getText, say } from "../../../texts/texts.ts";
import { type DepositTitles, depositHeads, heldOn, rateOf, totalOf } from "../../creditDetail.ts";

/**
 * Offers deposits to secure an overdraft with, on a page of the view part "deposit-picker". Gives the function that says which
 * are ticked.
 */
export function offerDeposits(page: string, list: DepositList, titles: DepositTitles & { group: string }): () => Deposit[] {
  const deposits = toArrayObject(list.coreAccounts);
  setValueElement(`#${page}_accountOwner`, list.customerName);
  setValueElement(`#${page}_total`, amountIn(list.totalAmount));
  const none = say("Quý khách không có sổ tiết kiệm phù hợp", "You have no deposit that can be used");
  const rows = [allRow(page), depositHeads(titles), groupRow(titles.group), ...deposits.map(depositRow)];
  setValueElement(`#${page}_listSaving`, deposits.length > 0 ? join(...rows) : emptyRow(none));

  const boxes = (which: string) => findIn(page, `input[type=checkbox]${which}`) as HTMLInputElement[];
  const [all, each] = [boxes(`#${page}_selectAll`), boxes(":not([id])")];
  const chosen = () => deposits.filter((_, i) => each[i]?.checked);
  const showChosen = () => setValueElement(`#${page}_chosen`, amountIn(totalOf(chosen())));
  showChosen();
  bindEvent(all, "change", () => {
    tick(each, isTicked(all));
    showChosen();
  });
  bindEvent(each, "change", () => {
    tick(all, chosen().length === each.length);
    showChosen();
  });
  changePage(page);
  return chosen;
}

const allRow = (page: string) =>
  safe`<li><label><input type="checkbox" id="${page}_selectAll"><b>${getText("alert.select_all")}</b></label></li>`;

const depositRow = (deposit: Deposit) =>
  safe`<li><label><input type="checkbox"><span>${deposit.accountNo}<span class="hint">${deposit.endDate || "-"}</span></span>
    <b>${amountIn(heldOn(deposit))}<span class="hint">${rateOf(deposit)}</span></b></label></li>`;

/** What the customer is told who has ticked none. */
export const chooseOne = (): string => getText("b.ovd.pop.selectMin1noteBook");
