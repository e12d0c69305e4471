import { plainMoney } from "../../../platform/widgets/money.ts";
import type { Row } from "../../../screen/rows.ts";
import { say } from "../../../texts/texts.ts";
import { displayRow, showTable } from "../../bills/information.ts";
import type { BillResult, Flow, PayableChoice } from "../../flow.ts";
import type { DisplayRow } from "../../functions.ts";
import { inOrder } from "../../query/attributes.ts";

// What the universities share: their rows stand on the confirmation as they stood on the query page.

/** The row that names the list of fees, in place of one of its own. */
const TITLE = "billLabel";
/** The row that shows the amount once it is known. */
const AMOUNT = "inputValue";

export const titleOfFees = ({ information }: BillResult): string | undefined =>
  information.find(({ columnName }) => columnName === TITLE)?.displayName;

const rowsBesideFees = ({ information }: BillResult) => inOrder(information).filter(({ columnName }) => columnName !== TITLE);

export const showInformation = (flow: Flow, result: BillResult): void => showTable(flow, rowsBesideFees(result).map(displayRow));

/** The amount comes last: what adds up to it stands above, and the bank's fees below. */
export function confirmedInformation({ result, amount }: PayableChoice, fees: Row[] = []): Row[] {
  const rows = rowsBesideFees(result);
  const isAmount = ({ columnName }: DisplayRow) => columnName === AMOUNT;
  const paid = rows.filter(isAmount).map((row) => displayRow({ ...row, displayValue: plainMoney(amount) }));
  return [...rows.filter((row) => !isAmount(row)).map(displayRow), ...fees, ...paid];
}

export const studentCode = (): string => say("Mã sinh viên: ", "Student code: ");
