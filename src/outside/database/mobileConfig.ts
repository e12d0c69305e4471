import { formatDate } from "../../core/dates.ts";
import { isObject, isString, isTypeNumber } from "../../core/values.ts";
import { buildInsertQuery, buildUpdateQuery, type Statement } from "./statements.ts";

export const MOBILE_CONFIG = "MobileConfig_20180320";

/** A setting, from native or from the table. Code, name and id identify it. */
export interface MobileConfigRecord {
  parId?: string | number | null;
  parCode?: string | null;
  parName?: string | null;
  parValue?: unknown;
  orderNo?: number | string | null;
  description?: string | null;
  /** From native a text such as "25/12/2026 09:41". From the table the time in ms, with the text in `lastModifiedText`. */
  lastModified?: string | number | null;
  lastModifiedText?: string | null;
  status?: number | string | null;
}

/** Changes the caller's record into the form in which the table stores a setting. */
export function toStoredForm(setting: MobileConfigRecord): void {
  if (isTypeNumber(setting.parValue)) setting.parValue = String(setting.parValue);
  else if (isObject(setting.parValue)) setting.parValue = JSON.stringify(setting.parValue);

  // A setting from the table has its time in ms already
  if (isTypeNumber(setting.lastModified)) return;
  setting.lastModifiedText = setting.lastModified;
  setting.lastModified = readTime(setting.lastModifiedText);
}

/** Returns the statements that save a setting: one to update its row, and one to insert a row if the table has none. */
export function saveStatements(setting: MobileConfigRecord): { update: Statement; insert: Statement } {
  const { parId, parCode, parName, parValue, description, lastModified, lastModifiedText, orderNo, status } = setting;
  const values = { parValue, description, lastModified, lastModifiedText, orderNo, status };
  const key = { parId, parCode, parName };
  return { update: buildUpdateQuery(MOBILE_CONFIG, values, key), insert: buildInsertQuery(MOBILE_CONFIG, { ...key, ...values }) };
}

/** Returns the time of a text such as "25/12/2026 09:41" in ms, or 0 if it isn't a valid one. */
function readTime(text: string | null | undefined): number {
  if (!isString(text)) return 0;
  const [day = 0, month = 0, year = 0, hour, minute] = text.split(/[/ :]/).map(Number);
  const time = new Date(year, month - 1, day, hour, minute);
  // A day such as the 31st of February would roll over into the next month
  return formatDate(time, "dd/MM/yyyy HH:mm") === text ? time.getTime() : 0;
}
