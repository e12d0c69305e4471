import { addCurrency } from "../../core/checks.ts";
import { type Safe, safe } from "../../core/markup.ts";
import { format, replace } from "../../core/values.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { cardName } from "../../screen/paying.ts";
import { getText, say } from "../../texts/texts.ts";
import { isAutomatic, isCard, LAST_DAY, RULES, ruleOf } from "../book.ts";
import type { BookEntry } from "../functions.ts";

/** What an entry is for, what the bank does for it by itself, from which account and when. */
export function entryContent(entry: BookEntry, isTransfer: boolean): Safe {
  const { facts, tags, order } = isTransfer ? transfer(entry) : payment(entry);
  return safe`<b>${entryTitle(entry, isTransfer)}</b>${facts.map(factLine)}
    ${tags.length > 0 && safe`<p>${tags.map((tag) => safe`<span class="tag">${tag}</span> `)}</p>`}
    ${order.length > 0 && safe`<div class="hint">${order.map(factLine)}</div>`}`;
}

export const entryTitle = ({ productShortName, productName }: BookEntry, isTransfer: boolean): string =>
  (!isTransfer && productShortName) || productName || "";

const factLine = ([label, value]: Fact) => value && safe`<p><span class="label-span">${label}</span> ${value}</p>`;

function payment(entry: BookEntry) {
  const { saveStatus, productCode, inputType = "", inputValue, objectValue } = entry;
  const isPaid = isAutomatic(entry);
  const isReminded = isPaid || saveStatus === "RD";
  const rule = ruleOf(entry);
  // Of a lottery company the bank keeps the account alone
  const code = isCard(entry) ? objectValue : (!productCode && objectValue) || inputValue;
  const facts: Fact[] = [[inputType, code?.toUpperCase()]];
  const order: Fact[] = [
    ...sourceOf(entry),
    [getText("common.amount"), isCard(entry) && rule ? getText(RULES[rule]) : ""],
    [say("Thời gian", "When"), getText("auto_payment.period_month")],
  ];
  return {
    facts,
    tags: [
      ...(isReminded ? [getText("auto_payment.payment_type_remind")] : []),
      ...(isPaid ? [getText("auto_payment.payment_type_auto")] : []),
    ],
    order: isPaid ? order : isReminded ? sourceOf(entry) : [],
  };
}

function transfer(entry: BookEntry) {
  const { saveStatus, inputType = "", inputValue, objectValue, bankName, transferAmount, transferDay, message } = entry;
  const facts: Fact[] = [
    [say("Họ tên", "Full name"), objectValue],
    [getText("auto_payment.bank_label"), replace(bankName, "Ngân hàng ", "")],
    [inputType, inputValue],
  ];
  if (saveStatus !== "SO") return { facts, tags: [], order: [] };
  const order: Fact[] = [
    ...sourceOf(entry),
    [addCurrency(getText("common.amount")), plainMoney(transferAmount)],
    [say("Thời gian", "When"), dayOf(transferDay)],
    [getText("auto_payment.message_label"), message],
  ];
  return { facts, tags: [getText("auto_payment.transfer_type_auto")], order };
}

function sourceOf({ sourceType, sourceValue }: BookEntry): Fact[] {
  if (!sourceType || !sourceValue) return [];
  return [[getText("common.source_money"), sourceName(sourceType, sourceValue)]];
}

function sourceName(type: string, number: string): string {
  if (type === "COREPN") return format(say("TK Pennivo {0}", "Pennivo account {0}"), number);
  if (type.includes("CORECARD")) return cardName(number);
  return format(say("TK Thanh toán {0}", "Payment account {0}"), number);
}

function dayOf(day: string | number = ""): string {
  if (Number(day) === LAST_DAY) return say("Ngày Cuối tháng (hàng tháng)", "End of month (every month)");
  return format(say("Ngày {0} (hàng tháng)", "Day {0} (every month)"), day);
}
