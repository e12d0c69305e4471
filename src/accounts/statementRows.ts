import { join, type Safe } from "../core/markup.ts";
import { plainMoney, readMoney } from "../platform/widgets/money.ts";
import { amountIn, emptyRow, headRow, listRow } from "../screen/lists/listRows.ts";
import { getText } from "../texts/texts.ts";
import type { StatementLine } from "./functions.ts";

/** What has moved, as the bank lists it. */
export function statementRows(lines: StatementLine[]): Safe {
  if (lines.length === 0) return emptyRow();
  return join(headRow(getText("qa.date"), getText("qa.amount"), getText("qa.availabel")), ...lines.map(lineRow));
}

function lineRow({ txnDate, txnAmount, debitCreditIndicator, afterBalance, description }: StatementLine): Safe {
  const sent = readMoney(txnAmount);
  const isOut = debitCreditIndicator === "D" || (sent ?? 0) < 0;
  const amount = sent === undefined ? amountIn(sent) : `${isOut ? "-" : "+"}${plainMoney(Math.abs(sent))}`;
  return listRow({
    left: description,
    belowLeft: txnDate,
    right: amount,
    rightClass: isOut ? "" : "color-green",
    belowRight: amountIn(afterBalance),
  });
}
