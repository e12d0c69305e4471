import type { EntryRequest } from "../../../src/book/functions.ts";
import { escapeText, unEscape } from "../../../src/core/values.ts";
import { checkFields } from "../checks.ts";
import type { Desk } from "../desk.ts";
import { holderOf, isAtOtherBank, isTransfer } from "./beneficiaries.ts";
import { CARD_REPAYMENT } from "./bookServices.ts";
import { cardFactsOf } from "./creditCards.ts";

const BILLER = "providerCode? providerName? billType?";

/**
 * The fields that a new entry has beside those of every entry, by what it pays and what the bank does for it. Those with a
 * question mark may be left out. Other combinations can't be saved.
 */
const NEW: Record<string, string> = {
  "bill S": BILLER,
  "bill RD": `${BILLER} scheduleType`,
  "bill SO": `${BILLER} scheduleType`,
  "card S": `${BILLER} objectValue lastValue scheduleType?`,
  "card RD": `${BILLER} objectValue lastValue scheduleType`,
  "card CO": "objectValue lastValue scheduleType?",
  "transfer S": "objectValue",
  "transfer SO": "objectValue scheduleType transferAmount transferDay message",
};

const CHANGED: typeof NEW = {
  ...NEW,
  "card S": `${BILLER} objectValue`,
  "card RD": `${BILLER} objectValue scheduleType?`,
  "card CO": `${BILLER} objectValue lastValue`,
};

type Field = keyof EntryRequest;
const LISTED = [...Object.values(NEW).join(" ").replaceAll("?", "").split(" "), "benefitBankid"] as Field[];

/** Refuses an entry with a missing, superfluous or wrong field, and names the field. */
export function checkEntry(ask: EntryRequest, desk: Desk): void {
  const { productCode } = ask;
  const kind = productCode === CARD_REPAYMENT ? "card" : isTransfer(productCode) ? "transfer" : "bill";
  checkFields(desk, comparePresence(ask, kind));
  checkFields(desk, compareValues(ask, kind, desk));
}

/** Returns for each field whether it is there or left out as it must be. */
function comparePresence(ask: EntryRequest, kind: string): Partial<Record<Field, boolean>> {
  const agreed = (ask.id === undefined ? NEW : CHANGED)[`${kind} ${ask.saveStatus}`]?.split(" ");
  if (!agreed) return { saveStatus: false };
  if (isAtOtherBank(ask.productCode)) agreed.push("benefitBankid");
  return Object.fromEntries(
    LISTED.map((name) => [name, agreed.includes(`${name}?`) || agreed.includes(name) === Boolean(ask[name])]),
  );
}

/** Returns for each field whether its value is right. */
function compareValues(ask: EntryRequest, kind: string, { store, header: { userId } }: Desk): Partial<Record<Field, boolean>> {
  const { header, id, productCode, inputValue, objectValue, saveStatus, accountEwallet = "", message = "" } = ask;
  const { sourceType, sourceId, sourceValues = "" } = header;
  const isNew = id === undefined;
  const card = cardFactsOf(store, inputValue);
  const owner = kind === "card" ? card.mask : holderOf(productCode, inputValue, ask.benefitBankid);
  const isFirstOrder = saveStatus === "CO" && isNew && !card.isRenewed;
  const isAccount = store.funds.some(({ type, number }) => type === sourceType && number === accountEwallet);
  return {
    header:
      header.productCode === productCode &&
      (header.providerCode || undefined) === (isNew ? productCode : undefined) &&
      Boolean(sourceId) === (isFirstOrder && isAccount),
    userId: ask.userId === userId,
    accountEwallet: accountEwallet === sourceValues && (isAccount || accountEwallet === ""),
    // It is in capitals, and its signs of markup are escaped once
    inputValue: inputValue === escapeText(unEscape(inputValue).trim().toUpperCase()),
    objectValue: kind === "bill" || unEscape(objectValue) === owner,
    scheduleType: /^(MONTH)?$/.test(ask.scheduleType ?? ""),
    transferAmount: /^([1-9]\d{0,9})?$/.test(String(ask.transferAmount ?? "")),
    transferDay: /^([1-9]|[12]\d|3[0-2])?$/.test(ask.transferDay ?? ""),
    // The core bank takes accents only in a new order
    message: (sourceType === "COREBANK" && !isNew ? /^[a-z\d -]{0,100}$/i : /^[\p{L}\d -]{0,100}$/u).test(message),
  };
}
