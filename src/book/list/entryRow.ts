import { addCurrency } from "../../core/checks.ts";
import { type SafeHtml, safe } from "../../core/markup.ts";
import { format, replaceFirst } from "../../core/values.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { cardName } from "../../screen/paying.ts";
import { getText, say } from "../../texts/texts.ts";
import { isCardEntry, isPaidAutomatically, LAST_DAY_OF_MONTH, RULE_TEXTS, repaymentRuleOf } from "../book.ts";
import type { BookEntry } from "../functions.ts";

/** Returns the content of an entry's row in the book: the payee, or beneficiary if `isTransfer`, and any reminder and automatic payment. */
export function makeEntryHtml(entry: BookEntry, isTransfer: boolean): SafeHtml {
  const { facts, tags, paymentFacts } = isTransfer ? transferParts(entry) : payeeParts(entry);
  return safe`<b>${entryTitle(entry, isTransfer)}</b>${facts.map(factLine)}
    ${tags.length > 0 && safe`<p>${tags.map((tag) => safe`<span class="tag">${tag}</span> `)}</p>`}
    ${paymentFacts.length > 0 && safe`<div class="hint">${paymentFacts.map(factLine)}</div>`}`;
}

export const entryTitle = ({ productShortName, productName }: BookEntry, isTransfer: boolean): string =>
  (!isTransfer && productShortName) || productName || "";

const factLine = ([label, value]: Fact) => value && safe`<p><span class="label-span">${label}</span> ${value}</p>`;

function payeeParts(entry: BookEntry) {
  const { saveStatus, productCode, inputType = "", inputValue, objectValue } = entry;
  const isPaid = isPaidAutomatically(entry);
  const isReminded = isPaid || saveStatus === "RD";
  const rule = repaymentRuleOf(entry);
  // An entry without a product code has its code in `objectValue`, but a lottery company's account is in `inputValue`
  const code = isCardEntry(entry) ? objectValue : (!productCode && objectValue) || inputValue;
  const facts: Fact[] = [[inputType, code?.toUpperCase()]];
  const paymentFacts: Fact[] = [
    ...sourceFacts(entry),
    [getText("common.amount"), isCardEntry(entry) && rule ? getText(RULE_TEXTS[rule]) : ""],
    [say("Thời gian", "When"), getText("auto_payment.period_month")],
  ];
  return {
    facts,
    tags: [
      ...(isReminded ? [getText("auto_payment.payment_type_remind")] : []),
      ...(isPaid ? [getText("auto_payment.payment_type_auto")] : []),
    ],
    paymentFacts: isPaid ? paymentFacts : isReminded ? sourceFacts(entry) : [],
  };
}

function transferParts(entry: BookEntry) {
  const { saveStatus, inputType = "", inputValue, objectValue, bankName, transferAmount, transferDay, message } = entry;
  const facts: Fact[] = [
    [say("Họ tên", "Full name"), objectValue],
    [getText("auto_payment.bank_label"), replaceFirst(bankName, "Ngân hàng ", "")],
    [inputType, inputValue],
  ];
  if (saveStatus !== "SO") return { facts, tags: [], paymentFacts: [] };
  const paymentFacts: Fact[] = [
    ...sourceFacts(entry),
    [addCurrency(getText("common.amount")), formatAmount(transferAmount)],
    [say("Thời gian", "When"), transferDayText(transferDay)],
    [getText("auto_payment.message_label"), message],
  ];
  return { facts, tags: [getText("auto_payment.transfer_type_auto")], paymentFacts };
}

function sourceFacts({ sourceType, sourceValue }: BookEntry): Fact[] {
  if (!sourceType || !sourceValue) return [];
  return [[getText("common.source_money"), sourceName(sourceType, sourceValue)]];
}

function sourceName(type: string, number: string): string {
  if (type === "COREPN") return format(say("TK Pennivo {0}", "Pennivo account {0}"), number);
  if (type.includes("CORECARD")) return cardName(number);
  return format(say("TK Thanh toán {0}", "Payment account {0}"), number);
}

function transferDayText(day: string | number = ""): string {
  if (Number(day) === LAST_DAY_OF_MONTH) return say("Ngày Cuối tháng (hàng tháng)", "End of month (every month)");
  return format(say("Ngày {0} (hàng tháng)", "Day {0} (every month)"), day);
}
