import type { Desk, Handlers } from "./desk.ts";
import { type Code, codeFor } from "./settings/confirming.ts";
import { part } from "./store.ts";
import { feeOfGame, isGame } from "./wallet/games.ts";

export interface Quote {
  amount: number;
  total: number;
  otpStatus: Code;
}

const quotes = part(() => ({ last: undefined as Quote | undefined }));

const FEE = 3_300;
const PROMOTION = 1_100;
/** Small everyday bills go through without a code. */
const WITHOUT_CODE = ["D_PAYBILL_WATER"];

export const fees: Handlers<"getPromocy"> = {
  getPromocy(ask, desk) {
    const { amount, header } = ask;
    if (isGame(header.categoryCode)) return feeOfGame(ask, desk);
    const asked = Number(amount);
    const total = asked + FEE - PROMOTION;
    const otpStatus = codeOf(desk, header.categoryCode, total);
    quotes(desk.store).last = { amount: asked, total, otpStatus };
    return {
      promocy: [
        { promocyName: desk.say("Phí dịch vụ", "Service fee"), promocyValue: String(FEE) },
        { promocyName: desk.say("Ưu đãi cuối năm", "Year-end offer"), promocyValue: String(-PROMOTION) },
      ],
      otpStatus,
      totalAmount: String(total),
    };
  },
};

/** Some billers open a payment with the amount before fees, others with the total: the customer pays what was quoted. */
export function quoteFor(desk: Desk, categoryCode: string, opened: number): Quote {
  const { last } = quotes(desk.store);
  if (last && (last.amount === opened || last.total === opened)) return last;
  return { amount: opened, total: opened, otpStatus: codeOf(desk, categoryCode, opened) };
}

const codeOf = (desk: Desk, categoryCode: string, total: number): Code =>
  WITHOUT_CODE.includes(categoryCode) ? "0" : codeFor(desk, total);
