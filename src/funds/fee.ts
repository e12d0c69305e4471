import type { Visit } from "../backend/visit.ts";
import { toArrayObject } from "../core/values.ts";
import { payableMoney } from "../platform/widgets/money.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import type { FeeLine } from "./functions.ts";

/** What a payment costs, and whether it takes an OTP: the bank's answer for one amount from one source. */
export interface Quote {
  lines: FeeLine[];
  /** The amount with fees and promotions. */
  total: number;
  otpStatus: string | number;
  /** Under which the bank books it, where it says so. */
  productCode: string;
}

export interface FeeQuestion {
  header: { categoryCode: string; sourceType: string; sourceId: string; providerCode?: string };
  amount: number | string;
  /** Whose promotions count. Some services have none. */
  provider?: string;
  /** Another matter than the fee that is being confirmed. */
  about?: string;
}

/** Asks for fee and promotion. An answer without a usable total is a failure: what it leaves open can't be confirmed. */
export function askFee(
  { ask }: Pick<Visit, "ask">,
  { header, amount, provider, about = "fee" }: FeeQuestion,
  done: (quote: Quote) => void,
): void {
  const promotions = provider === undefined ? {} : { extType: "P" as const, extValue: provider };
  ask(
    "getPromocy",
    { amount, ...promotions, quantity: 1, header },
    {
      about,
      done({ promocy, otpStatus, totalAmount, productCode }) {
        const total = payableMoney(totalAmount);
        if (total === undefined) return popUp(getText("mes.service_error"));
        done({ lines: toArrayObject(promocy), total, otpStatus: otpStatus ?? "", productCode: productCode ?? "" });
      },
    },
  );
}
