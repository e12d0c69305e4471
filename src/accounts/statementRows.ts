import { isSafe, type SafeHtml } from "../core/markup.ts";
import { formatAmount, readMoney } from "../platform/widgets/money.ts";
import { amountOrBlank } from "../screen/facts.ts";
import { emptyRow, headRow, listRow } from "../screen/lists/listRows.ts";
import { fillLongList, parseRow } from "../screen/lists/longList.ts";
import { getText } from "../texts/texts.ts";
import type { StatementLine } from "./functions.ts";

/** Fills `list` with the transactions of a statement, or with a text that there are none. Removes what it showed before. */
export function showStatementLines(list: Element, lines: StatementLine[]): void {
  const rows =
    lines.length > 0 ? [headRow(getText("qa.date"), getText("qa.amount"), getText("qa.availabel")), ...lines] : [emptyRow()];
  fillLongList(list, rows, (row) => parseRow(isSafe(row) ? row : lineRow(row)));
}

function lineRow({ txnDate, txnAmount, debitCreditIndicator, afterBalance, description }: StatementLine): SafeHtml {
  const sent = readMoney(txnAmount);
  const isOut = debitCreditIndicator === "D" || (sent ?? 0) < 0;
  const amount = sent === undefined ? amountOrBlank(sent) : `${isOut ? "-" : "+"}${formatAmount(Math.abs(sent))}`;
  return listRow({
    left: description,
    belowLeft: txnDate,
    right: amount,
    rightClass: isOut ? "" : "color-green",
    belowRight: amountOrBlank(afterBalance),
  });
}
