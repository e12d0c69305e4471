import { startVisit, type Visit } from "../../backend/visit.ts";
import { imgSmallLoadingIcon } from "../../core/markup.ts";
import type { RouteEntry } from "../../core/service.ts";
import type { CustomerFile } from "../../customer/file.ts";
import { showAccountPicker } from "../../funds/accountSource.ts";
import { chosenSource, openWhenSourceReady, type TermsLoader, whenSourceReady } from "../../funds/picker.ts";
import { showIf } from "../../screen/elements.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { isTicked, tick } from "../../screen/fields/marks.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { POT_TERMS } from "../../texts/termsPages.ts";
import { getText } from "../../texts/texts.ts";
import { enter } from "../entrance.ts";
import type { Rate } from "../functions.ts";
import { previewDeposit } from "../opening/confirm.ts";
import { beginForm, bindForm, emptyForm } from "../opening/form.ts";
import { newOpening, type Opening, type Product } from "../opening/opening.ts";
import { askRates } from "../opening/rates.ts";
import { compareTerms, headerOf, showExpected, showTerm } from "../opening/terms.ts";
import { planFault, usualDay } from "./plan.ts";
import { planForm } from "./planForm.ts";

const PAGE = "createSavingsPartialPages";

/** The class that stands for pots, in the term that most take. */
const USUAL_CLASS = "VM0388";

const product = (): Product => ({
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

/** Lets the customer open a pot that they can go on adding money to. */
export function openPot({ categoryCode = "" }: RouteEntry): void {
  const visit = startVisit(PAGE);
  loadPage("view/bank-service/TopUp/create-savings-partial", () =>
    enter(visit, { categoryCode }, `${PAGE}_notice`, (file) => openForm(visit, categoryCode, file)),
  );
}

function openForm(visit: Visit, categoryCode: string, file: CustomerFile): void {
  const opening = newOpening({ visit, categoryCode, file, product: product() });
  /** Months, with two digits. */
  let term = "";
  const plan = bindPlan(opening, () => term);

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
        problem: wanted && (wanted.amount === 0 ? getText("open_saving.amountnull") : planFault(term, wanted)),
      };
    }),
  );
  bindEvent(`#${PAGE}_amount`, "input", () => showExpected(PAGE));
  const chooseTerm = (rate: Rate) => {
    opening.accountClass = rate.accountClass ?? "";
    term = rate.period ?? "";
    showTerm(opening, rate);
  };
  bindClick(`#${PAGE}_chooseTerm`, () =>
    whenSourceReady(PAGE, () => compareTerms(opening, { savingsType: "RD", isNewFunction: true }, chooseTerm)),
  );

  let earlierClass = "";
  let begunFor = "";
  const offer: TermsLoader = ({ sourceObjectNumber, ccy }, arrived, otherwise) => {
    // Each other account has the whole form begin anew
    if (sourceObjectNumber !== begunFor) {
      emptyForm(PAGE);
      beginForm(opening);
      plan.reset();
    }
    begunFor = sourceObjectNumber;
    earlierClass = opening.accountClass || earlierClass;
    const known = earlierClass ? { accountClass: earlierClass, interestType: "CK" } : {};
    const ask = { header: headerOf(opening), ...known, ccy, isNewFunction: true, savingsType: "RD" } as const;
    askRates(opening, ask, otherwise, () => {
      const isUsual = (rate: Rate) => rate.savingsInterestType === "CK" && rate.accountClass === USUAL_CLASS;
      const usual = opening.rates.filter(isUsual).at(-1);
      opening.accountClass = USUAL_CLASS;
      term = usual?.period ?? "";
      showTerm(opening, usual);
      arrived();
    });
  };
  showAccountPicker(visit, PAGE, { categoryCode }, undefined, offer);
  openWhenSourceReady(PAGE, () => changePage(PAGE));
}

/** The box that has money come in by itself, and what it opens. */
function bindPlan({ visit, categoryCode, file }: Opening, term: () => string) {
  const box = `#${PAGE}_dktrichtudong`;
  let days: { dayOfWeek: string; dayOfMonth: string } | undefined;
  const form = planForm(PAGE, term, (cycle) => usualDay(cycle === "WEEK" ? days?.dayOfWeek : days?.dayOfMonth));
  const open = (isOpen: boolean) => {
    showIf(`#${PAGE}_plan`, isOpen);
    clearElement(`#${PAGE}_load_ajax`);
  };
  const begin = () => {
    form.begin(days?.dayOfWeek);
    open(true);
  };
  const untick = () => {
    tick(box, false);
    open(false);
  };

  bindEvent(box, "change", () => {
    visit.forget("plan");
    if (!isTicked(box)) return open(false);
    if (days) return begin();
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
          begin();
        },
        // Nobody is to believe in a plan that isn't there
        failed: untick,
      },
    );
  });

  return {
    /** Nothing when no money is to come in by itself. */
    read: () => (isTicked(box) ? form.read() : undefined),
    reset() {
      days = undefined;
      visit.forget("plan");
      clearElement(`#${PAGE}_partialAmount`);
      untick();
    },
  };
}
