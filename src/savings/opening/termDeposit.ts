import type { Reply } from "../../backend/functions.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import type { CustomerFile } from "../../customer/file.ts";
import { openNearestBranch } from "../../customer/refusals.ts";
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
import { requireCustomerFile } from "../eligibility.ts";
import type { Rate } from "../functions.ts";
import { previewDeposit } from "./confirm.ts";
import { bindForm, clearAmountAndReferrer, offerRollovers, resetForm } from "./form.ts";
import { type DepositKind, depositKindOf, emptyFormState } from "./kinds.ts";
import { makeOpening, type Opening, type Product } from "./opening.ts";
import { loadRates } from "./rates.ts";
import { makeRatesHeader, openTermComparison, showExpectedPayout, showTerm } from "./terms.ts";

const PAGE = "createSavingsPages";
const VIEW = "view/bank-service/create-savings";

/** Opens the form for a new term deposit. Customers without a file at the bank see how to get one. */
export function openTermDeposit(service: Service): void {
  const { categoryCode = "", title } = service;
  const question = { categoryCode, title, ...depositKindOf(categoryCode), ...emptyFormState(), header: { categoryCode } };
  const visit = startVisit(PAGE);
  loadPage(VIEW, () => requireCustomerFile(visit, question, `${PAGE}_notice`, (file) => openForm(visit, categoryCode, file)));
}

/** Opens the form for a new term deposit right after the customer's registration, with the file that it has created. */
export function openDepositForNewCustomer(categoryCode: string, file: CustomerFile): void {
  const visit = startVisit(PAGE);
  loadPage(VIEW, () => openForm(visit, categoryCode, file));
}

/** Fills the form and opens it once there is a source to pay from. */
function openForm(visit: Visit, categoryCode: string, file: CustomerFile): void {
  const opening = makeOpening({ visit, categoryCode, file, product: makeProduct(depositKindOf(categoryCode)) });
  const bindWhenSourceReady = (field: string, choose: () => void) =>
    bindClick(`#${PAGE}_${field}`, () => whenSourceReady(PAGE, choose));
  clearAmountAndReferrer(PAGE);
  bindForm(opening.product, () => previewDeposit(opening, () => ({ plan: NO_PLAN })));
  bindEvent(`#${PAGE}_amount`, "input", () => showExpectedPayout(PAGE));
  bindWhenSourceReady("chooseMethod", () => openMethodPicker(opening));
  bindWhenSourceReady("chooseTerm", () => {
    const isPrepaid = opening.method === "DK";
    const query = { ccy: "VND", savingsType: isPrepaid ? "ND" : "N", isNewFunction: isPrepaid } as const;
    openTermComparison(opening, query, (rate) => setTerm(opening, rate));
  });
  let formSourceType: string | undefined;
  let ratesSourceType: string | undefined;
  const loadTerms: TermsLoader = ({ sourceType }, loaded, handling) => {
    // The rates depend only on the kind of account
    if (sourceType === ratesSourceType) return loaded();
    ratesSourceType = undefined;
    if (sourceType !== formSourceType) {
      resetForm(opening);
      setMethod(opening, "CK");
    }
    formSourceType = sourceType;
    loadRates(opening, { header: makeRatesHeader(opening) }, handling, () => {
      setTerm(opening, initialRate(opening));
      ratesSourceType = sourceType;
      loaded();
    });
  };
  const sendToBranch = visit.here(openNearestBranch);
  const explainNoAccount = (failure?: Reply) => failure?.resultCode === "ZLV-9100" && sendToBranch();
  showAccountPicker(visit, PAGE, { categoryCode }, (_, failure) => explainNoAccount(failure), loadTerms);
  openWhenSourceReady(PAGE, () => changePage(PAGE));
}

function makeProduct({ savingsCreateType, productCode, title1, title3 }: DepositKind): Product {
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
    // Some answers leave `amountSaving` empty
    amountIn: ({ amountSaving, amountEwallet }) => (readMoney(amountSaving) ? amountSaving : amountEwallet),
  };
}

/** The fields for regular transfers, all empty: a term deposit has none. */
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

function openMethodPicker(opening: Opening): void {
  const { rates, method, product } = opening;
  const offered = METHODS.filter(([value]) => ratesOf(rates, value).length > 0)
    // Savings pots pay their interest at the end
    .filter(([value]) => value === "CK" || product.savingsCreateType !== "GG")
    .map(([value, text]) => ({ value, label_item: getText(text) }));
  pickItem(`#${PAGE}_method`, offered, ({ value }) => setMethod(opening, value), method);
}

/** Sets when the interest is paid, and selects a term that has this method. */
function setMethod(opening: Opening, method: string): void {
  opening.method = method;
  const text = METHODS.find(([value]) => value === method)?.[1];
  setValueElement(`#${PAGE}_method`, text && getText(text));
  // Only interest that is paid at the end of the term can roll over with the deposit
  offerRollovers(PAGE, method === "CK" ? 0 : 1);
  setTerm(opening, firstRateOfMethod(opening));
}

/** Returns the term that the form opens with: the last one that the bank marks as default, else its usual product, else none. */
function initialRate({ rates }: Opening): Rate | undefined {
  const offered = ratesOf(rates, "CK");
  return offered.filter(isDefault).at(-1) ?? offered.find(({ accountClass }) => accountClass === "VM01CK");
}

/** Returns the term to select after the customer has picked a method. */
function firstRateOfMethod({ rates, method }: Opening): Rate | undefined {
  const offered = ratesOf(rates, method);
  return (method === "CK" && offered.find(isDefault)) || offered[0];
}

const isDefault = ({ interestDefault }: Rate): boolean => interestDefault === "Y";

const ratesOf = (rates: Rate[], method: string) => rates.filter(({ savingsInterestType }) => savingsInterestType === method);

function setTerm(opening: Opening, rate: Rate | undefined): void {
  opening.accountClass = rate?.accountClass ?? "";
  showTerm(opening, rate);
}
