import type { Visit } from "../backend/visit.ts";
import { isEmptyStr, toArrayObject } from "../core/values.ts";
import { readMoney, readPayableAmount } from "../platform/widgets/money.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import type { FeeLine } from "./functions.ts";

/** The bank's answer on what a payment costs, for one amount from one source. */
export interface Quote {
  lines: FeeLine[];
  /** The amount with fees and promotions. */
  total: number;
  /** The kind of OTP that the payment takes, for `OtpInit.authType`. */
  otpStatus: string | number;
  /** The code under which the bank books the payment, or "". */
  productCode: string;
  /** A remark of the bank's for the customer, or "". */
  note: string;
}

export interface FeeQuestion {
  header: { categoryCode: string; sourceType: string; sourceId: string; providerCode?: string; accountEwallet?: string };
  amount: number | string;
  /** The provider whose promotions count. Some services have none. */
  provider?: string;
  /** For bills only. */
  quantity?: 1;
  /** Names the question, as in `Question`: "fee" if not given. A later one with the same name replaces it. */
  about?: string;
}

/**
 * Asks the bank for the fee and the promotions of a payment. If that fails or gives no usable total, the customer is told and `failed`
 * runs.
 */
export function askFee(
  { ask }: Pick<Visit, "ask">,
  { header, amount, provider, quantity, about = "fee" }: FeeQuestion,
  done: (quote: Quote) => void,
  failed?: () => void,
): void {
  const promotions = provider === undefined ? {} : { extType: "P" as const, extValue: provider };
  ask(
    "getPromocy",
    { amount, ...promotions, quantity, header },
    {
      about,
      done({ promocy, otpStatus = "", totalAmount, productCode = "", description = "" }) {
        const total = readPayableAmount(totalAmount);
        if (total === undefined) {
          popUp(getText("mes.service_error"));
          return failed?.();
        }
        done({ lines: toArrayObject(promocy), total, otpStatus, productCode, note: description });
      },
      failed,
    },
  );
}

/** A fee or a promotion. Its value may be negative. */
export interface Fee {
  name: string;
  isFee: boolean;
  value: number;
  /** How it is calculated, or "". */
  formula: string;
}

/** Reads the fees and promotions of a quote. Returns undefined when one has no readable number. */
export function readFees(lines: FeeLine[]): Fee[] | undefined {
  const fees = lines.flatMap(({ promocyName = "", promocyType, promocyValue, promocyFormula = "" }) => {
    const value = isEmptyStr(promocyValue) ? 0 : readMoney(promocyValue);
    const formula = Number(promocyFormula) === 0 ? "" : String(promocyFormula);
    return value === undefined ? [] : [{ name: promocyName, isFee: promocyType === "F", value, formula }];
  });
  return fees.length === lines.length ? fees : undefined;
}
