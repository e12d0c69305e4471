import { startVisit, type Visit } from "../../backend/visit.ts";
import { imgSmallLoadingIcon } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import type { CustomerFile } from "../../customer/file.ts";
import { showAccountPicker } from "../../funds/accountSource.ts";
import { chosenSource, openWhenSourceReady, type TermsLoader, whenSourceReady } from "../../funds/picker.ts";
import { showIf } from "../../screen/elements.ts";
import { isTicked, tick } from "../../screen/fields/checkBoxes.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { POT_TERMS } from "../../texts/termsPages.ts";
import { getText } from "../../texts/texts.ts";
import { requireCustomerFile } from "../eligibility.ts";
import type { Rate } from "../functions.ts";
import { previewDeposit } from "../opening/confirm.ts";
import { bindForm, clearAmountAndReferrer, resetForm } from "../opening/form.ts";
import { makeOpening, type Opening, type Product } from "../opening/opening.ts";
import { loadRates } from "../opening/rates.ts";
import { makeRatesHeader, openTermComparison, showExpectedPayout, showTerm } from "../opening/terms.ts";
import { planMismatch, suggestedDay } from "./plan.ts";
import { bindPlanForm } from "./planForm.ts";

const PAGE = "createSavingsPartialPages";

/** The bank's product code for the usual savings pot. The form starts with it even if it isn't among the rates. */
const DEFAULT_CLASS = "VM0388";

const potProduct = (): Product => ({
  form: PAGE,
  terms: "selectPeriodPartial",
  confirmation: "createSavingsPartialPages2",
  result: "createSavingsPartialSuccess",
  formTitle: getText("topup.open.title_page1"),
  confirmationTitle: getText("topup.open.title_page2"),
  conditions: POT_TERMS,
  savingsCreateType: "GG",
  amountIn: ({ amountEwallet }) => amountEwallet,
});

/** Opens the form for a new savings pot, a deposit to which the customer can go on adding money. */
export function openPotForm({ categoryCode = "" }: Service): void {
  const visit = startVisit(PAGE);
  loadPage("view/bank-service/TopUp/create-savings-partial", () =>
    requireCustomerFile(visit, { categoryCode }, `${PAGE}_notice`, (file) => openForm(visit, categoryCode, file)),
  );
}

function openForm(visit: Visit, categoryCode: string, file: CustomerFile): void {
  const opening = makeOpening({ visit, categoryCode, file, product: potProduct() });
  /** Months, with two digits. */
  let term = "";
  const plan = bindPlanBox(opening, () => term);

  bindForm(opening.product, () =>
    previewDeposit(opening, (sourceNumber, sourceType) => {
      const wanted = plan.read();
      const { partialCycle = "", partialCycleUnit = "", partialDate = "", partialAmount = "" } = wanted ?? {};
      const fields = { partialCycle, partialCycleUnit, partialDate: String(partialDate), partialAmount: String(partialAmount) };
      return {
        plan: {
          ...fields,
          partialAccountNo: sourceNumber,
          partialAccountType: wanted ? sourceType : "",
          isAutoPartialTransfer: wanted ? true : "",
        },
        problem: wanted && (wanted.amount === 0 ? getText("open_saving.amountnull") : planMismatch(term, wanted)),
      };
    }),
  );
  bindEvent(`#${PAGE}_amount`, "input", () => showExpectedPayout(PAGE));
  const chooseTerm = (rate: Rate) => {
    opening.accountClass = rate.accountClass ?? "";
    term = rate.period ?? "";
    showTerm(opening, rate);
  };
  bindClick(`#${PAGE}_chooseTerm`, () =>
    whenSourceReady(PAGE, () => openTermComparison(opening, { savingsType: "RD", isNewFunction: true }, chooseTerm)),
  );

  let earlierClass = "";
  let formSource = "";
  const loadTerms: TermsLoader = ({ sourceObjectNumber, ccy }, loaded, handling) => {
    // Choosing another source resets the form
    if (sourceObjectNumber !== formSource) {
      clearAmountAndReferrer(PAGE);
      resetForm(opening);
      plan.reset();
    }
    formSource = sourceObjectNumber;
    earlierClass = opening.accountClass || earlierClass;
    const known = earlierClass ? { accountClass: earlierClass, interestType: "CK" } : {};
    const ask = { header: makeRatesHeader(opening), ...known, ccy, isNewFunction: true, savingsType: "RD" } as const;
    loadRates(opening, ask, handling, () => {
      const isUsual = (rate: Rate) => rate.savingsInterestType === "CK" && rate.accountClass === DEFAULT_CLASS;
      const usual = opening.rates.filter(isUsual).at(-1);
      opening.accountClass = DEFAULT_CLASS;
      term = usual?.period ?? "";
      showTerm(opening, usual);
      loaded();
    });
  };
  showAccountPicker(visit, PAGE, { categoryCode }, undefined, loadTerms);
  openWhenSourceReady(PAGE, () => changePage(PAGE));
}

/** Binds the checkbox that adds regular transfers to the new pot, and the fields that it opens. */
function bindPlanBox({ visit, categoryCode, file }: Opening, term: () => string) {
  const box = `#${PAGE}_dktrichtudong`;
  let days: { dayOfWeek: string; dayOfMonth: string } | undefined;
  const form = bindPlanForm(PAGE, term, (cycle) => suggestedDay(cycle === "WEEK" ? days?.dayOfWeek : days?.dayOfMonth));
  const showPlanFields = (isOpen: boolean) => {
    showIf(`#${PAGE}_plan`, isOpen);
    clearElement(`#${PAGE}_load_ajax`);
  };
  const beginPlan = () => {
    form.begin(days?.dayOfWeek);
    showPlanFields(true);
  };
  const untick = () => {
    tick(box, false);
    showPlanFields(false);
  };

  bindEvent(box, "change", () => {
    visit.forget("plan");
    if (!isTicked(box)) return showPlanFields(false);
    if (days) return beginPlan();
    setValueElement(`#${PAGE}_load_ajax`, imgSmallLoadingIcon);
    const header = { categoryCode, branchCode: file.branchCode ?? "", sourceType: chosenSource(PAGE)?.sourceType ?? "" };
    visit.load(
      "savGetInfoDatePartial",
      { header },
      {
        about: "plan",
        done({ dayOfWeek = "", dayOfMonth = "" }) {
          days = { dayOfWeek, dayOfMonth: String(dayOfMonth) };
          tick(box, true);
          beginPlan();
        },
        // The checkbox must not stay ticked without a plan
        failed: untick,
      },
    );
  });

  return {
    /** Returns the plan, or undefined if the checkbox isn't ticked. */
    read: () => (isTicked(box) ? form.read() : undefined),
    reset() {
      days = undefined;
      visit.forget("plan");
      clearElement(`#${PAGE}_partialAmount`);
      untick();
    },
  };
}
