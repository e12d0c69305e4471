import type { Visit } from "../backend/visit.ts";
import { isEmptyStr, toArrayObject } from "../core/values.ts";
import { payableMoney, readMoney } from "../platform/widgets/money.ts";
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
  /** What else the bank has to say to it. */
  note: string;
}

export interface FeeQuestion {
  header: { categoryCode: string; sourceType: string; sourceId: string; providerCode?: string; accountEwallet?: string };
  amount: number | string;
  /** Whose promotions count. Some services have none. */
  provider?: string;
  /** Bills say how many are paid, games don't. */
  quantity?: 1;
  /** Another matter than the fee that is being confirmed. */
  about?: string;
}

/** Asks for fee and promotion. An answer without a usable total is a failure: what it leaves open can't be confirmed. */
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
        const total = payableMoney(totalAmount);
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

/** A fee or a promotion, whose value may be below 0. */
export interface Fee {
  name: string;
  isFee: boolean;
  value: number;
  /** How it is reckoned, where that says something. */
  formula: string;
}

/** Reads the lines of a quote. Nothing when one of them holds no number: then nobody knows what the total is made of. */
export function readFees(lines: FeeLine[]): Fee[] | undefined {
  const fees = lines.flatMap(({ promocyName = "", promocyType, promocyValue, promocyFormula = "" }) => {
    const value = isEmptyStr(promocyValue) ? 0 : readMoney(promocyValue);
    const formula = Number(promocyFormula) === 0 ? "" : String(promocyFormula);
    return value === undefined ? [] : [{ name: promocyName, isFee: promocyType === "F", value, formula }];
  });
  return fees.length === lines.length ? fees : undefined;
}
