import { formatDate } from "../../core/dates.ts";
import { isObject, isString, isTypeNumber } from "../../core/values.ts";
import { buildInsertQuery, buildUpdateQuery, type Statement } from "./statements.ts";

export const MOBILE_CONFIG = "MobileConfig_20180320";

/** An entry as native hands it over, or as it was read from the table. Code, name and id together tell entries apart. */
export interface MobileConfigRecord {
  parId?: string | number | null;
  parCode?: string | null;
  parName?: string | null;
  parValue?: unknown;
  orderNo?: number | string | null;
  description?: string | null;
  /** "25/12/2026 09:41" from native; an entry that was read has milliseconds here, and the text in the next field. */
  lastModified?: string | number | null;
  lastModifiedText?: string | null;
  status?: number | string | null;
}

/** Brings an entry, the caller's own record, into the form in which it is kept. */
export function toKeptForm(entry: MobileConfigRecord): void {
  if (isTypeNumber(entry.parValue)) entry.parValue = String(entry.parValue);
  else if (isObject(entry.parValue)) entry.parValue = JSON.stringify(entry.parValue);

  // An entry that was read and is written back has its time already
  if (isTypeNumber(entry.lastModified)) return;
  entry.lastModifiedText = entry.lastModified;
  entry.lastModified = readTime(entry.lastModifiedText);
}

export function saveStatements(entry: MobileConfigRecord): { update: Statement; insert: Statement } {
  const { parId, parCode, parName, parValue, description, lastModified, lastModifiedText, orderNo, status } = entry;
  const values = { parValue, description, lastModified, lastModifiedText, orderNo, status };
  const key = { parId, parCode, parName };
  return { update: buildUpdateQuery(MOBILE_CONFIG, values, key), insert: buildInsertQuery(MOBILE_CONFIG, { ...key, ...values }) };
}

/** Milliseconds of a local time such as "25/12/2026 09:41"; 0 when the text is none. */
function readTime(text: string | null | undefined): number {
  if (!isString(text)) return 0;
  const [day = 0, month = 0, year = 0, hour, minute] = text.split(/[/ :]/).map(Number);
  const time = new Date(year, month - 1, day, hour, minute);
  // A day such as the 31st of February would roll over into the next month
  return formatDate(time, "dd/MM/yyyy HH:mm") === text ? time.getTime() : 0;
}
