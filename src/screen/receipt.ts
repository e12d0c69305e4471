import { getTimeNow } from "../core/dates.ts";
import { join, type Safe, safe } from "../core/markup.ts";
import { setValueElement } from "./fields/fields.ts";

/** What a page of the view part "receipt" says: what has been done, for how much, and more in sections below. */
export interface Receipt {
  title: string;
  sum: { label: string; amount: string };
  sections: Safe[];
}

export function writeReceipt(page: string, { title, sum, sections }: Receipt): void {
  setValueElement(`#${page}_title`, title);
  setValueElement(`#${page}_time`, getTimeNow().datetimeshow);
  setValueElement(`#${page}_sum`, safe`<p class="hint">${sum.label}</p><p class="sum">${sum.amount}</p>`);
  setValueElement(`#${page}_detail`, join(...sections));
}
