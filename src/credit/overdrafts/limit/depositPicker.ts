/*
 * Builds a page of check boxes for deposits, keeps the total of the ticked ones up to date, and
 * hands the caller a function that reads the selection. Boxes and deposits are matched by position
 * alone, so the rows must stay in the order of the deposit array. The returned function looks at
 * the boxes when it is called, so call it when the customer goes on, not earlier.
 */
import { joinHtml, safe } from "../../../core/markup.ts";
import { toArray } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import { findIn } from "../../../screen/elements.ts";
import { amountOrBlank } from "../../../screen/facts.ts";
import { isTicked, tick } from "../../../screen/fields/checkBoxes.ts";
import { writeValue } from "../../../screen/fields/fields.ts";
import { emptyRow, groupRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindEvent } from "../../../screen/taps/taps.ts";
import { getText, say } from "../../../texts/texts.ts";
import { type DepositLabels, depositBalance, depositHeadRow, depositRateText, totalOfDeposits } from "../../creditDetail.ts";

/**
 * Opens a loaded page with the view's part "deposit-picker", on which the customer ticks deposits to secure an overdraft. The returned
 * function returns the ticked ones. Bind the button to continue yourself.
 */
export function openDepositPicker(page: string, list: DepositList, labels: DepositLabels & { heading: string }): () => Deposit[] {
  const deposits = toArray(list.coreAccounts);
  writeValue(`#${page}_accountOwner`, list.customerName);
  writeValue(`#${page}_total`, amountOrBlank(list.totalAmount));
  const none = say("Quý khách không có sổ tiết kiệm phù hợp", "You have no deposit that can be used");
  const rows = [selectAllRow(page), depositHeadRow(labels), groupRow(labels.heading), ...deposits.map(depositRow)];
  // The rows must be on the page before the boxes are looked up below. With no deposits there are
  // no boxes, and the selection stays empty.
  writeValue(`#${page}_listSaving`, deposits.length > 0 ? joinHtml(...rows) : emptyRow(none));

  const boxes = (which: string) => findIn(page, `input[type=checkbox]${which}`) as HTMLInputElement[];
  // In these rows only the box for selecting all has an id, so `:not([id])` picks the deposits'
  // boxes. Giving a deposit's box an id would drop it from the selection and shift the others.
  const [all, each] = [boxes(`#${page}_selectAll`), boxes(":not([id])")];
  const chosen = () => deposits.filter((_, i) => each[i]?.checked);
  const showChosen = () => writeValue(`#${page}_chosen`, amountOrBlank(totalOfDeposits(chosen())));
  showChosen();
  bindEvent(all, "change", () => {
    tick(each, isTicked(all));
    showChosen();
  });
  bindEvent(each, "change", () => {
    // Keeps the upper box in step with the rest: of 3 deposits, 2 ticked give false and 3 give
    // true.
    tick(all, chosen().length === each.length);
    showChosen();
  });
  changePage(page);
  return chosen;
}

const selectAllRow = (page: string) =>
  safe`<li><label><input type="checkbox" id="${page}_selectAll"><b>${getText("alert.select_all")}</b></label></li>`;

const depositRow = (deposit: Deposit) =>
  safe`<li><label><input type="checkbox"><span>${deposit.accountNo}<span class="hint">${deposit.endDate || "-"}</span></span>
    <b>${amountOrBlank(depositBalance(deposit))}<span class="hint">${depositRateText(deposit)}</span></b></label></li>`;

export const noDepositChosenText = (): string => getText("b.ovd.pop.selectMin1noteBook");
