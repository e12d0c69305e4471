import { formatDatePicker, getDateBefore } from "../../core/dates.ts";
import { checkDays } from "../../screen/fields/dayRange.ts";
import { getText, say } from "../../texts/texts.ts";
import { counter, ONLINE } from "./list.ts";

/** Which deposits are listed: the latest so many, those of so many days, or those of days that the customer chooses. */
export interface Period {
  label_item: string;
  latest?: string;
  days?: number;
  isChosen?: boolean;
}

export const periods = (): Period[] => [
  { label_item: say("Tất cả tài khoản tiết kiệm", "All deposits") },
  { label_item: getText("b.qs.5AccHere"), latest: "5" },
  { label_item: getText("b.qs.10AccHere"), latest: "10" },
  { label_item: getText("b.qs.1Week"), days: 7 },
  { label_item: getText("b.qs.1Mounth"), days: 30 },
  { label_item: getText("b.qs.selectTime"), isChosen: true },
];

/** The place of what is asked for at first. */
export const USUAL_PERIOD = 1;

/** Where a deposit was opened, as the bank is asked. */
export const channels = () => [
  { label_item: say("Tất cả các kênh", "All channels"), channel: "" },
  { label_item: ONLINE, channel: "MRV_PN,MRV_IB,PNONLINE" },
  { label_item: counter(), channel: "TELLER" },
];

/** What the bank is asked for, or the text that says what is wrong with the chosen days. */
export function filterOf(period: Period | undefined, from: string, to: string) {
  const { latest = "0", days, isChosen } = period ?? {};
  if (days) return filter(latest, formatDatePicker(getDateBefore(days)), formatDatePicker(new Date()));
  if (!isChosen) return filter(latest, "", "");
  const chosen = checkDays(from, to);
  return typeof chosen === "string" ? chosen : filter(latest, chosen.from, chosen.to);
}

const filter = (resultLimit: string, fromOpenDate: string, toOpenDate: string) => ({ resultLimit, fromOpenDate, toOpenDate });
