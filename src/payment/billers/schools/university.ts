import { bankTextToHtml, type Safe } from "../../../core/markup.ts";
import { formatAmount } from "../../../platform/widgets/money.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { say } from "../../../texts/texts.ts";
import { makeRow, showCustomerInfo } from "../../bills/information.ts";
import type { BillResult, ChoiceWithSource, Flow } from "../../flow.ts";
import type { BankRow } from "../../functions.ts";
import { sortByOrderNo } from "../../query/attributes.ts";

// For universities whose rows are shown on the confirmation as on the query page

/** The row with this `columnName` isn't shown as a row: it is the title of the list of fees. */
const FEES_TITLE_COLUMN = "billLabel";
/** The row with this `columnName` shows the amount on the confirmation. */
const AMOUNT_COLUMN = "inputValue";

export const readFeesTitle = ({ information }: BillResult): string | Safe | undefined =>
  bankTextToHtml(information.find(({ columnName }) => columnName === FEES_TITLE_COLUMN)?.displayName);

const isNotFeesTitle = ({ columnName }: BankRow) => columnName !== FEES_TITLE_COLUMN;

export const showUniversityInfo = (flow: Flow, { information }: BillResult): void =>
  showCustomerInfo(flow, sortByOrderNo(information).filter(isNotFeesTitle).map(makeRow));

/** Returns the university's rows for the confirmation, with the paid amount. The chosen fees are below their title, else at the end. */
export function universityConfirmationRows({ result, amount }: ChoiceWithSource, fees: Row[] = []): Row[] {
  const rows = sortByOrderNo(result.information).flatMap((row): Row[] => {
    if (row.columnName === FEES_TITLE_COLUMN) return fees.length ? [{ ...makeRow(row), type: "TA" }, ...fees] : [];
    return [makeRow(row.columnName === AMOUNT_COLUMN ? { ...row, displayValue: formatAmount(amount) } : row)];
  });
  return result.information.every(isNotFeesTitle) ? [...rows, ...fees] : rows;
}

export const studentCodeText = (): string => say("Mã sinh viên", "Student code");
