import { bankTextToHtml, type SafeHtml } from "../../../core/markup.ts";
import { formatAmount } from "../../../platform/widgets/money.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { say } from "../../../texts/texts.ts";
import { makeTableRow, showCustomerInfo } from "../../bills/information.ts";
import type { BillResult, ChoiceWithSource, Flow } from "../../flow.ts";
import type { BankRow } from "../../functions.ts";
import { sortByOrderNo } from "../../query/attributes.ts";

// For universities whose confirmation has the same rows as the query page

/** The `columnName` of the row that is the title of the list of fees. */
const FEES_TITLE_COLUMN = "billLabel";
/** The `columnName` of the row that shows the amount on the confirmation. */
const AMOUNT_COLUMN = "inputValue";

/** Returns the title of the list of fees, or undefined if the university has none. */
export const readFeesTitle = ({ information }: BillResult): string | SafeHtml | undefined =>
  bankTextToHtml(information.find(({ columnName }) => columnName === FEES_TITLE_COLUMN)?.displayName);

const isNotFeesTitle = ({ columnName }: BankRow) => columnName !== FEES_TITLE_COLUMN;

/** Shows the university's rows about the student. */
export const showUniversityInfo = (flow: Flow, { information }: BillResult): void =>
  showCustomerInfo(flow, sortByOrderNo(information).filter(isNotFeesTitle).map(makeTableRow));

/** Returns a university's confirmation rows, with the amount. `feeRows`, for fees such as tuition, come below their title, or last. */
export function universityConfirmationRows({ result, amount }: ChoiceWithSource, feeRows: Row[] = []): Row[] {
  const rows = sortByOrderNo(result.information).flatMap((row): Row[] => {
    if (row.columnName === FEES_TITLE_COLUMN) return feeRows.length ? [{ ...makeTableRow(row), type: "TA" }, ...feeRows] : [];
    return [makeTableRow(row.columnName === AMOUNT_COLUMN ? { ...row, displayValue: formatAmount(amount) } : row)];
  });
  return result.information.every(isNotFeesTitle) ? [...rows, ...feeRows] : rows;
}

export const studentCodeText = (): string => say("Mã sinh viên", "Student code");
