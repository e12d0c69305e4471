let sign = "đ";

/** Returns the currency sign that stands behind amounts, "đ" or in English "d". */
export const moneySign = (): string => sign;

/** Sets the currency sign. Call it when the language changes. */
export function setMoneySign(next: string): void {
  sign = next;
}

/** Writes an amount with the currency, such as "12,480,000 đ" or "0 đ". Returns "" for anything that isn't an amount. */
export function formatWithCurrency(value: unknown): string {
  const amount = formatAmount(value);
  return amount && `${amount} ${sign}`;
}

/** Writes an amount without the currency, rounded to whole đồng: "12,480,000". Returns "" for anything that isn't an amount. */
export function formatAmount(value: unknown): string {
  const amount = readMoney(value);
  return amount === undefined ? "" : groupThousands(String(Math.round(amount)));
}

/** Plain digits, or groups of three between commas. A currency sign or any words may stand behind them. */
const AMOUNT = /^\s*(-?(?:\d+|\d{1,3}(?:,\d{3})+)(?:\.\d+)?)[^\d.,]*$/;
/** "286.000" is 286,000 in Vietnam, but 286 elsewhere. */
const AMBIGUOUS = /^\s*-?[1-9]\d{0,2}\.\d{3}(?!\d)/;

/** "1.248E7": Java writes numbers from ten million like this. */
const EXPONENT = /^\s*-?\d\.\d+E\d+\s*$/;

/**
 * Reads an amount such as 12480000, "12480000.00" or "12,480,000 đ". Ignores words behind the number: "2 triệu" gives 2. Returns undefined
 * for all else, even for "286.000", which may mean 286 or 286,000.
 */
export function readMoney(value: unknown): number | undefined {
  if (typeof value === "number") return Number.isFinite(value) ? value : undefined;
  if (typeof value === "string" && EXPONENT.test(value)) return Number(value);
  const digits = typeof value === "string" && !AMBIGUOUS.test(value) ? AMOUNT.exec(value)?.[1] : undefined;
  return digits === undefined ? undefined : Number(digits.replaceAll(",", ""));
}

/** Reads a balance and cuts off its decimals: "1500.75" gives 1500. Returns undefined if it isn't an amount. */
export function readBalance(value: unknown): number | undefined {
  const amount = readMoney(value);
  return amount === undefined ? undefined : Math.trunc(amount);
}

/** Reads an amount to pay, 0 or more whole đồng, such as 50000 or "50,000". Returns undefined for all else: then stop the payment. */
export function readPayableAmount(value: unknown): number | undefined {
  const amount = typeof value === "string" && /^\s*[\d,.]+(E\d+)?\s*$/.test(value) ? readMoney(value) : value;
  return typeof amount === "number" && Number.isSafeInteger(amount) && amount >= 0 ? amount : undefined;
}

/** Puts commas between groups of three digits: "12480000" becomes "12,480,000". */
export const groupThousands = (digits: string): string => digits.replace(/\B(?=(\d{3})+$)/g, ",");
