import { join, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { chosenSource } from "../../funds/picker.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import { findIn, showIf } from "../../screen/elements.ts";
import { amountOn, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { backPage } from "../../screen/pages/back.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Rate } from "../functions.ts";
import { amountProblem } from "./form.ts";
import type { Opening } from "./opening.ts";

/** How the bank knows the terms that are asked about. */
export interface TermKind {
  ccy?: string;
  savingsType: "N" | "ND" | "RD";
  isNewFunction: boolean;
}

/** Lets the customer compare what the typed amount brings in each term. */
export function compareTerms(opening: Opening, kind: TermKind, picked: (rate: Rate) => void): void {
  const { product, visit, minimum, method } = opening;
  const amount = amountOn(`#${product.form}_amount`);
  const problem = amountProblem(amount, minimum);
  if (problem) return popUp(problem);
  const header = headerOf(opening);
  const ask = { intputAmount: String(amount), ...kind, branchCode: header.branchCode, interestType: method, header };
  visit.ask("savGetListInterestGuide", ask, {
    done({ savingsInterest }) {
      const rates = toArrayObject(savingsInterest);
      const heading = METHODS[method];
      setValueElement(`#${product.terms}_hinhThuc`, heading && getText(heading));
      setValueElement(`#${product.terms}_listLS`, join(heads(), ...rates.map((rate) => rowOf(rate, opening.accountClass))));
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

/** Writes the chosen term, and what the amount on the page would bring in it. */
export function showTerm({ product }: Opening, rate: Rate | undefined): void {
  setValueElement(`#${product.form}_term`, rate && termAndRate(rate));
  showExpected(product.form, rate?.interestExpectAmount);
}

/** Goes as soon as something else is on the page. */
export function showExpected(page: string, amount?: unknown): void {
  const text = plainMoney(amount);
  showIf(`#${page}_expected`, text);
  setValueElement(findIn(`#${page}_expected`, "b"), text);
}

/** Of the questions about terms and rates. */
export function headerOf({ product, categoryCode, file }: Opening) {
  const { sourceType = "", sourceId = "" } = chosenSource(product.form) ?? {};
  return { categoryCode, productCode: product.productCode, branchCode: file.branchCode ?? "", sourceType, sourceId };
}

const METHODS: Record<string, TextKey | undefined> = {
  CK: "bankService.savings.interestCK",
  DK: "bankService.savings.interestDK",
  MK: "bankService.savings.interestMK",
  QK: "bankService.savings.interestQK",
};

/** "06 tháng", "06 months". */
function termOf({ unit, period = "" }: Rate): string {
  const [vi, en] = unit === "W" ? ["tuần", "week"] : ["tháng", "month"];
  return say(`${period} ${vi}`, `${period} ${en}${Number(period) === 1 ? "" : "s"}`);
}

/** "06 tháng - 5.6%/năm". */
const termAndRate = (rate: Rate): string => `${termOf(rate)} - ${rate.savingsInterest ?? ""}${getText("b.year")}`;

const heads = () =>
  safe`<li class="row heads"><span>${getText("bankService.savings.TermDeposit.viewinfo.term")}</span><b>${getText(
    "b.interestRateTitle",
  )}</b><b>${getText("b.rate2")}</b></li>`;

function rowOf(rate: Rate, chosen: string) {
  const isChosen = rate.accountClass === chosen;
  return safe`<li><button type="button" class="${isChosen && "active"}" aria-current="${String(isChosen)}"><span>${termOf(
    rate,
  )}</span><b>${rate.savingsInterest}</b><span>${plainMoney(rate.interestExpectAmount)}</span></button></li>`;
}
