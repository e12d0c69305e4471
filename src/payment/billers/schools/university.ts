import type { Row } from "../../../screen/tableRows.ts";
import { say } from "../../../texts/texts.ts";
import { displayRow, showTable } from "../../bills/information.ts";
import type { BillResult, Flow, PayableChoice } from "../../flow.ts";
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

/** The amount that is paid stands above them. */
export const confirmedInformation = ({ result }: PayableChoice): Row[] =>
  rowsBesideFees(result)
    .filter(({ columnName }) => columnName !== AMOUNT)
    .map(displayRow);

export const studentCode = (): string => say("Mã sinh viên", "Student code");
