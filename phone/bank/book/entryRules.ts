import type { EntryRequest } from "../../../src/book/functions.ts";
import { escapeText, unescapeText } from "../../../src/core/values.ts";
import { checkFields } from "../checks.ts";
import type { RequestContext } from "../context.ts";
import { holderOf, isAtOtherBank, isTransfer } from "./beneficiaries.ts";
import { CARD_REPAYMENT } from "./bookServices.ts";
import { cardDetailsOf } from "./creditCards.ts";

const PROVIDER_FIELDS = "providerCode? providerName? billType?";

/**
 * The fields that a new entry has besides those of every entry, by its kind and its `saveStatus`. A field with a question mark may be left
 * out. An entry can't be saved if its kind and `saveStatus` aren't listed together.
 */
const FIELDS_OF_NEW: Record<string, string> = {
  "bill S": PROVIDER_FIELDS,
  "bill RD": `${PROVIDER_FIELDS} scheduleType`,
  "bill SO": `${PROVIDER_FIELDS} scheduleType`,
  "card S": `${PROVIDER_FIELDS} objectValue lastValue scheduleType?`,
  "card RD": `${PROVIDER_FIELDS} objectValue lastValue scheduleType`,
  "card CO": "objectValue lastValue scheduleType?",
  "transfer S": "objectValue",
  "transfer SO": "objectValue scheduleType transferAmount transferDay message",
};

const FIELDS_OF_CHANGED: typeof FIELDS_OF_NEW = {
  ...FIELDS_OF_NEW,
  "card S": `${PROVIDER_FIELDS} objectValue`,
  "card RD": `${PROVIDER_FIELDS} objectValue scheduleType?`,
  "card CO": `${PROVIDER_FIELDS} objectValue lastValue`,
};

type Field = keyof EntryRequest;
const CHECKED_FIELDS = [...Object.values(FIELDS_OF_NEW).join(" ").replaceAll("?", "").split(" "), "benefitBankid"] as Field[];

/** Refuses a request to save an entry if a field is missing, superfluous or wrong, and names the field. */
export function checkEntry(request: EntryRequest, context: RequestContext): void {
  const { productCode } = request;
  const kind = productCode === CARD_REPAYMENT ? "card" : isTransfer(productCode) ? "transfer" : "bill";
  checkFields(context, checkPresence(request, kind));
  checkFields(context, checkValues(request, kind, context));
}

/** Returns for each field whether it is sent or left out as it must be. */
function checkPresence(request: EntryRequest, kind: string): Partial<Record<Field, boolean>> {
  const fields = (request.id === undefined ? FIELDS_OF_NEW : FIELDS_OF_CHANGED)[`${kind} ${request.saveStatus}`]?.split(" ");
  if (!fields) return { saveStatus: false };
  if (isAtOtherBank(request.productCode)) fields.push("benefitBankid");
  return Object.fromEntries(
    CHECKED_FIELDS.map((name) => [name, fields.includes(`${name}?`) || fields.includes(name) === Boolean(request[name])]),
  );
}

/** Returns for each field whether its value is right. */
function checkValues(
  request: EntryRequest,
  kind: string,
  { store, header: { userId } }: RequestContext,
): Partial<Record<Field, boolean>> {
  const { header, id, productCode, inputValue, objectValue, saveStatus, accountEwallet = "", message = "" } = request;
  const { sourceType, sourceId, sourceValues = "" } = header;
  const isNew = id === undefined;
  const card = cardDetailsOf(store, inputValue);
  const holder = kind === "card" ? card.mask : holderOf(productCode, inputValue, request.benefitBankid);
  const isFirstRepayment = saveStatus === "CO" && isNew && !card.isRenewed;
  const isAccount = store.sources.some(({ type, number }) => type === sourceType && number === accountEwallet);
  return {
    header:
      header.productCode === productCode &&
      (header.providerCode || undefined) === (isNew ? productCode : undefined) &&
      Boolean(sourceId) === (isFirstRepayment && isAccount),
    userId: request.userId === userId,
    accountEwallet: accountEwallet === sourceValues && (isAccount || accountEwallet === ""),
    // In capitals, with the signs of markup escaped once
    inputValue: inputValue === escapeText(unescapeText(inputValue).trim().toUpperCase()),
    objectValue: kind === "bill" || unescapeText(objectValue) === holder,
    scheduleType: /^(MONTH)?$/.test(request.scheduleType ?? ""),
    transferAmount: /^([1-9]\d{0,9})?$/.test(String(request.transferAmount ?? "")),
    transferDay: /^([1-9]|[12]\d|3[0-2])?$/.test(request.transferDay ?? ""),
    // The core bank takes accents only in a new transfer
    message: (sourceType === "COREBANK" && !isNew ? /^[a-z\d -]{0,100}$/i : /^[\p{L}\d -]{0,100}$/u).test(message),
  };
}
