import type { EntryRequest } from "../../../src/book/functions.ts";
import { escapeText, unEscape } from "../../../src/core/values.ts";
import { checkAgreed } from "../agreed.ts";
import type { Desk } from "../desk.ts";
import { holderOf, isAtOtherBank, isTransfer } from "./beneficiaries.ts";
import { CARD_REPAYMENT } from "./bookServices.ts";
import { factsOf } from "./creditCards.ts";

const BILLER = "providerCode? providerName? billType?";

/**
 * What an entry says beside what every entry does, by whom it is for and what the bank does for it. A question mark: it may be left
 * out. An entry that isn't listed can't be written.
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

/** Refuses an entry that isn't written as agreed, and names the field. */
export function checkEntry(ask: EntryRequest, desk: Desk): void {
  const { productCode } = ask;
  const kind = productCode === CARD_REPAYMENT ? "card" : isTransfer(productCode) ? "transfer" : "bill";
  checkAgreed(desk, placesOf(ask, kind));
  checkAgreed(desk, valuesOf(ask, kind, desk));
}

/** Whether each field is there, or left out, as it should be. */
function placesOf(ask: EntryRequest, kind: string): Partial<Record<Field, boolean>> {
  const agreed = (ask.id === undefined ? NEW : CHANGED)[`${kind} ${ask.saveStatus}`]?.split(" ");
  if (!agreed) return { saveStatus: false };
  if (isAtOtherBank(ask.productCode)) agreed.push("benefitBankid");
  return Object.fromEntries(
    LISTED.map((name) => [name, agreed.includes(`${name}?`) || agreed.includes(name) === Boolean(ask[name])]),
  );
}

/** Whether each field is what it should be. */
function valuesOf(ask: EntryRequest, kind: string, { store, header: { userId } }: Desk): Partial<Record<Field, boolean>> {
  const { header, id, productCode, inputValue, objectValue, saveStatus, accountEwallet = "", message = "" } = ask;
  const { sourceType, sourceId, sourceValues = "" } = header;
  const isNew = id === undefined;
  const card = factsOf(store, inputValue);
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
    // In capitals, with entities for the signs of markup, once
    inputValue: inputValue === escapeText(unEscape(inputValue).trim().toUpperCase()),
    objectValue: kind === "bill" || unEscape(objectValue) === owner,
    scheduleType: /^(MONTH)?$/.test(ask.scheduleType ?? ""),
    transferAmount: /^([1-9]\d{0,9})?$/.test(String(ask.transferAmount ?? "")),
    transferDay: /^([1-9]|[12]\d|3[0-2])?$/.test(ask.transferDay ?? ""),
    // The core bank takes accents in a new order alone
    message: (sourceType === "COREBANK" && !isNew ? /^[a-z\d -]{0,100}$/i : /^[\p{L}\d -]{0,100}$/u).test(message),
  };
}
