import { ask } from "../backend/client.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { toArrayObject } from "../core/values.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import type { FeeLine } from "./functions.ts";

/** What a payment costs, and whether it takes an OTP: the bank's answer for one amount from one source. */
export interface Quote {
  lines: FeeLine[];
  /** The amount with fees and promotions. */
  total: number;
  otpStatus: string | number;
}

export interface FeeQuestion {
  categoryCode: string;
  providerCode: string;
  sourceType: string;
  sourceId: string;
  amount: number;
}

/** Asks for fee and promotion. An answer without a usable total is a failure: what it leaves open can't be confirmed. */
export function askFee(question: FeeQuestion, done: (quote: Quote) => void): void {
  const { categoryCode, sourceType, sourceId, providerCode, amount } = question;
  ask(
    "getPromocy",
    { amount, extType: "P", extValue: providerCode, quantity: 1, header: { categoryCode, sourceType, sourceId } },
    ({ promocy, otpStatus, totalAmount }) => {
      const total = readMoney(totalAmount);
      if (total === undefined) return popUp(getText("mes.service_error"));
      done({ lines: toArrayObject(promocy), total, otpStatus: otpStatus ?? "" });
    },
    undefined,
    DIALOG_MODE.ALWAYS,
  );
}
