import { bankTime, parseDate } from "../core/dates.ts";
import { say } from "../texts/texts.ts";

/** True when a date, dd/MM/yyyy, is before today in Vietnam. False when it is empty or can't be read. */
export const isPastDay = (date: string): boolean => Number(parseDate(date)) < bankTime().setHours(0, 0, 0, 0);

/** Returns the text for a customer who has chosen a repayment date in the past. */
export const dayPassedText = (): string =>
  say("Ngày muốn trả nợ đã qua. Quý khách vui lòng chọn ngày khác.", "The repayment date has passed. Please choose another one.");
