import { join, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { chosenSource } from "../../funds/picker.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { findIn, showIf } from "../../screen/elements.ts";
import { readAmountField, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { backPage } from "../../screen/pages/back.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Rate } from "../functions.ts";
import { amountProblem } from "./form.ts";
import type { Opening } from "./opening.ts";

/** The bank's codes for the terms to compare. */
export interface TermsQuery {
  ccy?: string;
  savingsType: "N" | "ND" | "RD";
  isNewFunction: boolean;
}

/** Opens the list of terms with what the typed amount would bring in each. `picked` runs with the term that the customer taps. */
export function openTermComparison(opening: Opening, query: TermsQuery, picked: (rate: Rate) => void): void {
  const { product, visit, minimum, method } = opening;
  const amount = readAmountField(`#${product.form}_amount`);
  const problem = amountProblem(amount, minimum);
  if (problem) return popUp(problem);
  const header = makeRatesHeader(opening);
  const ask = { intputAmount: String(amount), ...query, branchCode: header.branchCode, interestType: method, header };
  visit.ask("savGetListInterestGuide", ask, {
    done({ savingsInterest }) {
      const rates = toArrayObject(savingsInterest);
      const heading = METHODS[method];
      setValueElement(`#${product.terms}_hinhThuc`, heading && getText(heading));
      setValueElement(
        `#${product.terms}_listLS`,
        join(headingRow(), ...rates.map((rate) => termRow(rate, opening.accountClass))),
      );
      const rows = findIn(product.terms, "li > button");
      bindClick(rows, (row) => {
        const rate = rates[rows.indexOf(row)];
        if (rate) picked(rate);
        backPage();
      });
      changePage(product.terms);
    },
  });
}

/** Shows the chosen term on the form, and what the amount would bring in it. */
export function showTerm({ product }: Opening, rate: Rate | undefined): void {
  setValueElement(`#${product.form}_term`, rate && termAndRateText(rate));
  showExpectedPayout(product.form, rate?.interestExpectAmount);
}

/** Shows what the amount would bring, or hides that line if no amount is given. */
export function showExpectedPayout(page: string, amount?: unknown): void {
  const text = formatAmount(amount);
  showIf(`#${page}_expected`, text);
  setValueElement(findIn(`#${page}_expected`, "b"), text);
}

/** Returns the header for requests about terms and rates. */
export function makeRatesHeader({ product, categoryCode, file }: Opening) {
  const { sourceType = "", sourceId = "" } = chosenSource(product.form) ?? {};
  return { categoryCode, productCode: product.productCode, branchCode: file.branchCode ?? "", sourceType, sourceId };
}

const METHODS: Record<string, TextKey | undefined> = {
  CK: "bankService.savings.interestCK",
  DK: "bankService.savings.interestDK",
  MK: "bankService.savings.interestMK",
  QK: "bankService.savings.interestQK",
};

/** Returns a term in words, such as "06 months". */
function termText({ unit, period = "" }: Rate): string {
  const [vi, en] = unit === "W" ? ["tuần", "week"] : ["tháng", "month"];
  return say(`${period} ${vi}`, `${period} ${en}${Number(period) === 1 ? "" : "s"}`);
}

/** Returns a term with its rate, such as "06 tháng - 5.6%/năm". */
const termAndRateText = (rate: Rate): string => `${termText(rate)} - ${rate.savingsInterest ?? ""}${getText("b.year")}`;

const headingRow = () =>
  safe`<li class="row heads"><span>${getText("bankService.savings.TermDeposit.viewinfo.term")}</span><b>${getText(
    "b.interestRateTitle",
  )}</b><b>${getText("b.rate2")}</b></li>`;

function termRow(rate: Rate, chosen: string) {
  const isChosen = rate.accountClass === chosen;
  return safe`<li><button type="button" class="${isChosen && "active"}" aria-current="${String(isChosen)}"><span>${termText(
    rate,
  )}</span><b>${rate.savingsInterest}</b><span>${formatAmount(rate.interestExpectAmount)}</span></button></li>`;
}
