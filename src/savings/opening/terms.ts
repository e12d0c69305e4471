import { joinHtml, safe } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { chosenSource } from "../../funds/picker.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { findIn, showIf } from "../../screen/elements.ts";
import { readAmountField, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { goBack } from "../../screen/pages/back.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import type { TermOffer } from "../functions.ts";
import type { DepositForm } from "./depositForm.ts";
import { amountProblem } from "./form.ts";

/** The fields that differ between kinds of deposit in the request for the list of terms. */
export interface TermListFields {
  ccy?: string;
  /** "N": a term deposit. "ND": one whose interest is paid in advance. "RD": a savings pot. */
  savingsType: "N" | "ND" | "RD";
  isNewFunction: boolean;
}

/**
 * Opens the list of terms for a new deposit, with what each pays out for the typed amount. At a tap on a term, runs `onPick` and goes back.
 * If the amount is missing or too small, shows a message instead. `kind` tells the bank which kind of deposit it is for.
 */
export function openTermComparison(form: DepositForm, kind: TermListFields, onPick: (offer: TermOffer) => void): void {
  const { product, visit, minimumAmount, interestPayment } = form;
  const amount = readAmountField(`#${product.formPage}_amount`);
  const problem = amountProblem(amount, minimumAmount);
  if (problem) return popUp(problem);
  const header = makeOffersHeader(form);
  const query = { intputAmount: String(amount), ...kind, branchCode: header.branchCode, interestType: interestPayment, header };
  visit.ask("savGetListInterestGuide", query, {
    done({ savingsInterest }) {
      const offers = toArray(savingsInterest);
      const heading = HEADINGS[interestPayment];
      writeValue(`#${product.termsPage}_hinhThuc`, heading && getText(heading));
      writeValue(
        `#${product.termsPage}_listLS`,
        joinHtml(headingRow(), ...offers.map((offer) => termRow(offer, form.accountClass))),
      );
      const rows = findIn(product.termsPage, "li > button");
      bindClick(rows, (row) => {
        const offer = offers[rows.indexOf(row)];
        if (offer) onPick(offer);
        goBack();
      });
      changePage(product.termsPage);
    },
  });
}

/**
 * Shows a term with its rate on the form for a new deposit, and the payout if the offer has one. Without an offer, clears them. Doesn't
 * choose the term: the caller sets the form's `accountClass`.
 */
export function showTerm({ product }: DepositForm, offer: TermOffer | undefined): void {
  writeValue(`#${product.formPage}_term`, offer && termAndRateText(offer));
  showExpectedPayout(product.formPage, offer?.interestExpectAmount);
}

/** Shows on the form what a new deposit pays out at maturity. Without `payout`, hides the line for it. */
export function showExpectedPayout(formPage: string, payout?: unknown): void {
  const text = formatAmount(payout);
  showIf(`#${formPage}_expected`, text);
  writeValue(findIn(`#${formPage}_expected`, "b"), text);
}

/** Returns the header of the requests for a new deposit's terms and rates, with the source that is chosen now. */
export function makeOffersHeader({ product, categoryCode, customerFile }: DepositForm) {
  const { sourceType = "", sourceId = "" } = chosenSource(product.formPage) ?? {};
  return { categoryCode, productCode: product.productCode, branchCode: customerFile.branchCode ?? "", sourceType, sourceId };
}

const HEADINGS: Record<string, TextKey | undefined> = {
  CK: "bankService.savings.interestCK",
  DK: "bankService.savings.interestDK",
  MK: "bankService.savings.interestMK",
  QK: "bankService.savings.interestQK",
};

function termText({ unit, period = "" }: TermOffer): string {
  const [vi, en] = unit === "W" ? ["tuần", "week"] : ["tháng", "month"];
  return say(`${period} ${vi}`, `${period} ${en}${Number(period) === 1 ? "" : "s"}`);
}

const termAndRateText = (offer: TermOffer): string => `${termText(offer)} - ${offer.savingsInterest ?? ""}${getText("b.year")}`;

const headingRow = () =>
  safe`<li class="row heads"><span>${getText("bankService.savings.TermDeposit.viewinfo.term")}</span><b>${getText(
    "b.interestRateTitle",
  )}</b><b>${getText("b.rate2")}</b></li>`;

function termRow(offer: TermOffer, selectedClass: string) {
  const isSelected = offer.accountClass === selectedClass;
  return safe`<li><button type="button" class="${isSelected && "active"}" aria-current="${String(isSelected)}"><span>${termText(
    offer,
  )}</span><b>${offer.savingsInterest}</b><span>${formatAmount(offer.interestExpectAmount)}</span></button></li>`;
}
