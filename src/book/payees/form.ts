import { openListFromBank } from "../../backend/bankList.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { toArray } from "../../core/values.ts";
import { find } from "../../screen/elements.ts";
import { readField, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { type AutomaticOptions, enableAutomaticOptions, fillAutomaticOptions, isAutomaticOn } from "../automaticOptions.ts";
import { type Book, CARD_REPAYMENT } from "../book.ts";
import { type CardChoice, canBePicked, cardLabel, fetchCards } from "../cards/cards.ts";
import { CARD_PICKER_RULES } from "../cards/pickerRules.ts";
import { openFormPage, openItemPicker, showPickedText } from "../formParts.ts";
import type { BookEntry, Provider, ServiceGroup } from "../functions.ts";
import { savePayee } from "./save.ts";

/** A provider that the customer pays, or their credit card `card`. The provider's code is then `CARD_REPAYMENT`. */
export interface Payee extends Partial<CardChoice> {
  group?: ServiceGroup;
  provider?: Provider;
  /** The name that the form shows in place of the provider's. */
  name?: string;
}

/** The form on which the customer adds or changes a payee of the book. */
export interface PayeeForm extends Payee {
  book: Book;
  visit: Visit;
  page: string;
  /** The entry that is being changed. Undefined for a new payee. */
  entry?: BookEntry;
  initialPayee: Payee;
  automatic: AutomaticOptions;
}

/**
 * Opens the form to add a payee to the book, or to change `entry`. The form starts with `payee`. For `entry`, pass its own payee. A credit
 * card's `payee` has the provider `CARD_REPAYMENT`, and `cards` and `card` from `fetchCards`. `isProviderFixed` locks the provider.
 */
export function openPayeeForm(book: Book, payee: Payee = {}, entry?: BookEntry, isProviderFixed = false): void {
  const { screen, categoryCode } = book;
  const page = screen.formPage;
  const visit = startVisit(page);
  const automatic: AutomaticOptions = { visit, page, categoryCode, cardRules: screen.cardRules, kind: "bill" };
  const form: PayeeForm = { ...payee, initialPayee: payee, book, visit, page, entry, automatic };

  for (const button of [`#${page}_group`, `#${page}_payee`].flatMap(find)) button.toggleAttribute("disabled", isProviderFixed);
  bindClick(`#${page}_group`, () => pickGroup(form));
  bindClick(`#${page}_payee`, () => pickProvider(form));
  bindClick(`#${page}_card`, () => {
    openItemPicker(`${page}_card`, (form.cards ?? []).filter(canBePicked), cardLabel, form.card, (card) => {
      form.card = card;
      showPayee(form);
    });
  });
  bindClick(`#${page}_save`, () => savePayee(form));
  fillForm(form, entry);
  openFormPage(book, Boolean(entry));
}

/** Shows the payee on the form, and fills in the code, reminder and automatic payment of the entry `saved`. */
function fillForm(form: PayeeForm, saved?: BookEntry): void {
  const { page, automatic, provider, book } = form;
  const isCard = provider?.providerCode === CARD_REPAYMENT;
  automatic.kind = isCard ? "card" : "bill";
  writeValue(`#${page}_code`, isCard ? "" : saved?.inputValue);
  showPayee(form);
  fillAutomaticOptions(automatic, saved);
  // A card that is repaid or has a reminder already can go on with that, even if the bank no longer offers it
  const isOffered = canBePaidAutomatically(form) || (isCard && (isAutomaticOn(automatic) || saved?.saveStatus === "RD"));
  enableAutomaticOptions(automatic, isOffered, isCard && book.screen.cardRules.locksRepayment && isAutomaticOn(automatic));
}

const canBePaidAutomatically = ({ provider }: Payee): boolean => provider?.isStandingOrder === "1";

function showPayee(form: PayeeForm): void {
  const { page, group, provider, name, card } = form;
  showPickedText(`${page}_group`, group?.categoryName, getText("auto_payment.select_group_service"));
  showPickedText(`${page}_payee`, name || provider?.providerName, getText("auto_payment.select_service"));
  showPickedText(`${page}_card`, card && cardLabel(card), say("Chọn số thẻ", "Choose a card"));
  for (const line of find(`#${page}_support`)) {
    const isPaid = canBePaidAutomatically(form);
    line.hidden = !provider;
    line.classList.toggle("color-green", isPaid);
    line.classList.toggle("red", !isPaid);
    writeValue(line, getText(isPaid ? "auto_payment.auto_payment_support" : "auto_payment.auto_payment_unsupport"));
  }
}

const GROUPS_REQUEST = { header: { sourceType: "" }, type: "TT", filter: true } as const;

/** The code of the group that contains all others and can't be chosen. */
const ALL_BILLS = "D_PAY_BILL";

const groupPickerTexts = () => ({
  title: getText("auto_payment.select_payment_service_title_group"),
  placeholder: getText("auto_payment.search_service_holder_group"),
});

const servicePickerTexts = () => ({
  title: getText("auto_payment.select_payment_service_title"),
  placeholder: getText("auto_payment.search_service_holder"),
});

function pickGroup(form: PayeeForm): void {
  openListFromBank(
    form.visit,
    {
      fn: "getListProductCategoryByCode",
      request: GROUPS_REQUEST,
      readItems: ({ productCategoryList }) =>
        toArray(productCategoryList).filter(({ categoryCode }) => categoryCode !== ALL_BILLS),
      makeRow: ({ categoryName }) => ({ title: categoryName, parentId: null }),
      ...(form.entry ? servicePickerTexts() : groupPickerTexts()),
      emptyText: getText("auto_payment.listNull"),
      cache: form.book.groups,
    },
    (group) => {
      if (group.categoryCode === form.initialPayee.group?.categoryCode) setPayee(form, form.initialPayee, form.entry);
      else setPayee(form, { group });
    },
  );
}

function pickProvider(form: PayeeForm): void {
  const { group, visit, book, initialPayee, entry } = form;
  if (!group) return popUp(getText("auto_payment.selectGroup"));
  openListFromBank(
    visit,
    {
      fn: "getListProviderStandingOrder",
      request: { header: { categoryCode: group.categoryCode, sourceType: "" } },
      readItems: ({ providerList }) => providerList,
      makeRow(provider) {
        const desc = canBePaidAutomatically({ provider }) ? getText("auto_payment.item_auto_payment_support1") : undefined;
        return { title: provider.providerName, icon: provider.icon ?? "", desc, description: desc };
      },
      ...servicePickerTexts(),
      emptyText: getText("p.providerNull"),
    },
    (provider) => {
      if (entry && provider.providerCode === initialPayee.provider?.providerCode) {
        // The list only says whether a new automatic payment is possible. The entry's present one goes on
        const isStandingOrder = canBePaidAutomatically({ provider }) ? "1" : initialPayee.provider.isStandingOrder;
        return setPayee(form, { ...initialPayee, group, provider: { ...initialPayee.provider, isStandingOrder } }, entry);
      }
      // Several providers may have the same code
      if (provider.providerCode === form.provider?.providerCode && provider.providerName === form.provider.providerName) return;
      if (provider.providerCode === CARD_REPAYMENT) {
        const rules = entry ? CARD_PICKER_RULES.replacedPayee : CARD_PICKER_RULES.newPayee;
        const name = entry && provider.productShortName;
        return fetchCards(visit, book, rules, undefined, (choice) => setPayee(form, { group, provider, name, ...choice }));
      }
      // For a new payee, the customer may have typed the code first
      setPayee(form, { group, provider }, { inputValue: entry ? "" : readField(`#${form.page}_code`) });
    },
  );
}

function setPayee(form: PayeeForm, { group, provider, name, cards, card }: Payee, saved?: BookEntry): void {
  Object.assign(form, { group, provider, name, cards, card });
  fillForm(form, saved);
}
