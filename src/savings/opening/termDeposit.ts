import type { Reply } from "../../backend/functions.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import type { RouteEntry } from "../../core/service.ts";
import type { CustomerFile } from "../../customer/file.ts";
import { showNearestBranch } from "../../customer/refusals.ts";
import { showAccountPicker } from "../../funds/accountSource.ts";
import { openWhenSourceReady, type TermsLoader, whenSourceReady } from "../../funds/picker.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { pickItem } from "../../screen/layers/pickers.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import type { TextKey } from "../../texts/keys.ts";
import { SAVINGS_TERMS } from "../../texts/termsPages.ts";
import { getText } from "../../texts/texts.ts";
import { enter } from "../entrance.ts";
import type { Rate } from "../functions.ts";
import { previewDeposit } from "./confirm.ts";
import { beginForm, bindForm, emptyForm, offerRollovers } from "./form.ts";
import { emptyState, type Kind, kindOf } from "./kinds.ts";
import { newOpening, type Opening, type Product } from "./opening.ts";
import { askRates } from "./rates.ts";
import { compareTerms, headerOf, showExpected, showTerm } from "./terms.ts";

const PAGE = "createSavingsPages";
const VIEW = "view/bank-service/create-savings";

/** Lets the customer put money away for a term. */
export function openTermDeposit(entry: RouteEntry): void {
  const { categoryCode = "", title } = entry;
  const question = { categoryCode, title, ...kindOf(categoryCode), ...emptyState(), header: { categoryCode } };
  const visit = startVisit(PAGE);
  loadPage(VIEW, () => enter(visit, question, `${PAGE}_notice`, (file) => openForm(visit, categoryCode, file)));
}

/** The same for a customer of whom the bank has just opened a file. */
export function openDepositForm(categoryCode: string, file: CustomerFile): void {
  const visit = startVisit(PAGE);
  loadPage(VIEW, () => openForm(visit, categoryCode, file));
}

/** The form for a customer with a file at the bank. It comes up once there is an account to take the money from. */
function openForm(visit: Visit, categoryCode: string, file: CustomerFile): void {
  const opening = newOpening({ visit, categoryCode, file, product: productOf(kindOf(categoryCode)) });
  const whenOffered = (field: string, choose: () => void) => bindClick(`#${PAGE}_${field}`, () => whenSourceReady(PAGE, choose));
  emptyForm(PAGE);
  bindForm(opening.product, () => previewDeposit(opening, () => ({ plan: NO_PLAN })));
  bindEvent(`#${PAGE}_amount`, "input", () => showExpected(PAGE));
  whenOffered("chooseMethod", () => offerMethods(opening));
  whenOffered("chooseTerm", () => {
    const isPrepaid = opening.method === "DK";
    const kind = { ccy: "VND", savingsType: isPrepaid ? "ND" : "N", isNewFunction: isPrepaid } as const;
    compareTerms(opening, kind, (rate) => chooseTerm(opening, rate));
  });
  let begunFor: string | undefined;
  let offeredTo: string | undefined;
  const offer: TermsLoader = ({ sourceType }, arrived, otherwise) => {
    // The bank's offer depends on the kind of account alone
    if (sourceType === offeredTo) return arrived();
    offeredTo = undefined;
    if (sourceType !== begunFor) {
      beginForm(opening);
      chooseMethod(opening, "CK");
    }
    begunFor = sourceType;
    askRates(opening, { header: headerOf(opening) }, otherwise, () => {
      chooseTerm(opening, firstRate(opening));
      offeredTo = sourceType;
      arrived();
    });
  };
  const sendToBranch = visit.here(showNearestBranch);
  const noAccount = (failure?: Reply) => failure?.resultCode === "ZLV-9100" && sendToBranch();
  showAccountPicker(visit, PAGE, { categoryCode }, (_, failure) => noAccount(failure), offer);
  openWhenSourceReady(PAGE, () => changePage(PAGE));
}

function productOf({ savingsCreateType, productCode, title1, title3 }: Kind): Product {
  const usualTitle = getText("bankService.savings.TermDeposit");
  return {
    form: PAGE,
    terms: "selectPeriod",
    confirmation: "createSavingsPages2",
    result: "createSavingsSuccess",
    formTitle: title1 ?? usualTitle,
    confirmationTitle: title3 ?? usualTitle,
    heading: getText("bankService.savings.TermDeposit.depositaccountinfomation"),
    conditions: SAVINGS_TERMS,
    productCode,
    savingsCreateType,
    showsPapers: true,
    // Some answers leave the first one empty
    amountIn: ({ amountSaving, amountEwallet }) => (readMoney(amountSaving) ? amountSaving : amountEwallet),
  };
}

/** No money comes into a term deposit by itself. */
const NO_PLAN = Object.fromEntries(
  [
    ...["partialAmount", "partialDate", "partialCycle", "partialCycleUnit"],
    ...["partialAccountNo", "partialAccountType", "autoPartialTransfer"],
  ].map((name) => [name, ""]),
);

const METHODS: [method: string, text: TextKey][] = [
  ["CK", "b.ck"],
  ["DK", "b.dk"],
  ["MK", "b.ht"],
  ["QK", "b.hq"],
];

function offerMethods(opening: Opening): void {
  const { rates, method, product } = opening;
  const offered = METHODS.filter(([value]) => ratesOf(rates, value).length > 0)
    // A pot pays its interest at the end
    .filter(([value]) => value === "CK" || product.savingsCreateType !== "GG")
    .map(([value, text]) => ({ value, label_item: getText(text) }));
  pickItem(`#${PAGE}_method`, offered, ({ value }) => chooseMethod(opening, value), method);
}

/** Each method has terms of its own. */
function chooseMethod(opening: Opening, method: string): void {
  opening.method = method;
  const text = METHODS.find(([value]) => value === method)?.[1];
  setValueElement(`#${PAGE}_method`, text && getText(text));
  // Only interest that is paid at the end can be added to what rolls over
  offerRollovers(PAGE, method === "CK" ? 0 : 1);
  chooseTerm(opening, usualRate(opening));
}

/** The form opens with the last that the bank has marked, else with its usual product, else without a term. */
function firstRate({ rates }: Opening): Rate | undefined {
  const offered = ratesOf(rates, "CK");
  return offered.filter(isMarked).at(-1) ?? offered.find(({ accountClass }) => accountClass === "VM01CK");
}

/** A method that is picked begins with its first one. */
function usualRate({ rates, method }: Opening): Rate | undefined {
  const offered = ratesOf(rates, method);
  return (method === "CK" && offered.find(isMarked)) || offered[0];
}

const isMarked = ({ interestDefault }: Rate): boolean => interestDefault === "Y";

const ratesOf = (rates: Rate[], method: string) => rates.filter(({ savingsInterestType }) => savingsInterestType === method);

function chooseTerm(opening: Opening, rate: Rate | undefined): void {
  opening.accountClass = rate?.accountClass ?? "";
  showTerm(opening, rate);
}
