import type { Visit } from "../backend/visit.ts";
import { isEmptyText, toArray } from "../core/values.ts";
import { readMoney, readPayableAmount } from "../platform/widgets/money.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import type { FeeLine } from "./functions.ts";

/** The bank's answer on what a payment costs: for a certain amount, from a certain source. */
export interface Quote {
  /** The fees and promotions as the bank sends them. `readFees` reads them. */
  lines: FeeLine[];
  /** The amount with fees and promotions. */
  total: number;
  /** The kind of OTP that the payment takes, for `OtpStep.authType`. */
  otpStatus: string | number;
  /** The code under which the bank books the payment, or "". */
  productCode: string;
  /** A remark of the bank's for the customer, or "". */
  note: string;
}

export interface FeeRequest {
  header: { categoryCode: string; sourceType: string; sourceId: string; providerCode?: string; accountEwallet?: string };
  amount: number | string;
  /** The provider whose promotions count. Some services have none. */
  provider?: string;
  /** For bills only. */
  quantity?: 1;
  /** As in `AskOptions`. By default "fee". */
  topic?: string;
}

/** Asks the bank for a payment's fee and promotions. Drops earlier requests of this `topic`. A failure is shown, and `failed` runs. */
export function fetchFee(
  { ask }: Pick<Visit, "ask">,
  { header, amount, provider, quantity, topic = "fee" }: FeeRequest,
  done: (quote: Quote) => void,
  failed?: () => void,
): void {
  const promotions = provider === undefined ? {} : { extType: "P" as const, extValue: provider };
  ask(
    "getPromocy",
    { amount, ...promotions, quantity, header },
    {
      topic,
      done({ promocy, otpStatus = "", totalAmount, productCode = "", description = "" }) {
        const total = readPayableAmount(totalAmount);
        if (total === undefined) {
          popUp(getText("mes.service_error"));
          return failed?.();
        }
        done({ lines: toArray(promocy), total, otpStatus, productCode, note: description });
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

/** Reads the fees and promotions in the bank's answer on what a payment costs. Returns undefined if the value of any can't be read. */
export function readFees(lines: FeeLine[]): Fee[] | undefined {
  const fees = lines.flatMap(({ promocyName = "", promocyType, promocyValue, promocyFormula = "" }) => {
    const value = isEmptyText(promocyValue) ? 0 : readMoney(promocyValue);
    const formula = Number(promocyFormula) === 0 ? "" : String(promocyFormula);
    return value === undefined ? [] : [{ name: promocyName, isFee: promocyType === "F", value, formula }];
  });
  return fees.length === lines.length ? fees : undefined;
}
