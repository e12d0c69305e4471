import { getTimeNow } from "../core/dates.ts";
import { join, type Safe, safe } from "../core/markup.ts";
import { getText } from "../texts/texts.ts";
import { setValueElement } from "./fields/fields.ts";

/** What a page of the view part "receipt" says: what has been done, for how much, and more in sections below. */
export interface Receipt {
  title: string;
  /** When it was done; the date and the time when nothing is said. */
  time?: string;
  sum: { label: string; amount: string };
  sections: Safe[];
}

/** "Thời gian: 10:30:00 - 25/12/2026", as on the receipts of overdrafts. */
export const timeFirst = (): string => getText("b.time") + getTimeNow().datetimeshowhh;

export function writeReceipt(page: string, { title, time = getTimeNow().datetimeshow, sum, sections }: Receipt): void {
  setValueElement(`#${page}_title`, title);
  setValueElement(`#${page}_time`, time);
  setValueElement(`#${page}_sum`, safe`<p class="hint">${sum.label}</p><p class="sum">${sum.amount}</p>`);
  setValueElement(`#${page}_detail`, join(...sections));
}
