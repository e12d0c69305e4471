import { startVisit, type Visit } from "../../backend/visit.ts";
import { setHtml } from "../../core/markup.ts";
import { beginScope, sessionScope } from "../../core/scope.ts";
import { toArray } from "../../core/values.ts";
import { type FailureOptions, type NeededData, trackNeededData } from "../../funds/neededData.ts";
import { pickContacts } from "../../native/pickers.ts";
import { find, showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { clearElement, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";
import { type AutomaticOptions, enableAutomaticOptions, fillAutomaticOptions } from "../automaticOptions.ts";
import { type Book, LAST_DAY_OF_MONTH } from "../book.ts";
import { openFormPage, openItemPicker, showPickedText } from "../formParts.ts";
import type { Bank, BookEntry, TransferProduct } from "../functions.ts";
import { bankLabel, baseCodeOf, beneficiaryKindOf, shortProductName } from "./kinds.ts";
import { fetchHolder } from "./lookUp.ts";
import { fetchTransferProducts } from "./products.ts";
import { saveBeneficiary } from "./save.ts";

/** The form on which the customer adds or changes a beneficiary: a person or company to whom they transfer money. */
export interface BeneficiaryForm {
  book: Book;
  visit: Visit;
  page: string;
  /** The entry that is being changed. Undefined for a new beneficiary. */
  entry?: BookEntry;
  product?: TransferProduct;
  bank?: Bank;
  /** The loading of the banks to choose from, for which taps can wait. */
  banks: NeededData;
  /** The holder of the number on the form, once looked up. Undefined as soon as the number or the bank changes. */
  holder?: AccountHolder;
  /** The day of the monthly transfer, or `LAST_DAY_OF_MONTH`. */
  day: number;
  automatic: AutomaticOptions;
}

/** The holder of an account, card or phone number, as the bank has found them. */
export interface AccountHolder {
  name: string;
  bankName?: string;
  bankCode?: string;
}

/** Opens the form to add a beneficiary of transfers to the transaction book, or to change `entry`. */
export function openBeneficiaryForm(book: Book, entry?: BookEntry): void {
  if (entry && !beneficiaryKindOf(entry)) return popUp(getText("auto_payment.serviceTransfesMoneyNull"));
  fetchTransferProducts(book, (listed) => {
    const products = listed.filter(beneficiaryKindOf);
    const saved = entry && productOfEntry(entry, products);
    openFormWithProducts(book, saved && !products.includes(saved) ? [saved, ...products] : products, saved ?? products[0], entry);
  });
}

/** Returns an entry's kind of transfer as the bank lists it, perhaps under another code. An unlisted kind is taken from the entry. */
function productOfEntry({ productCode = "", productName = "" }: BookEntry, products: TransferProduct[]): TransferProduct {
  const exact = products.find((product) => product.productCode === productCode);
  return exact ?? products.find((product) => product.productCode === baseCodeOf(productCode)) ?? { productCode, productName };
}

function openFormWithProducts(book: Book, products: TransferProduct[], initial?: TransferProduct, entry?: BookEntry): void {
  const { screen, categoryCode } = book;
  const page = screen.formPage;
  const visit = startVisit(page);
  const automatic: AutomaticOptions = { visit, page, categoryCode, cardRules: screen.cardRules, kind: "transfer" };
  const banks = trackNeededData(page, beginScope(sessionScope()), () => {});
  const form: BeneficiaryForm = { book, visit, page, entry, banks, day: 1, automatic };

  bindClick(`#${page}_product`, () =>
    openItemPicker(`${page}_product`, products, shortProductName, form.product, (product) => {
      if (entry) fillForm(form, product, product === initial ? entry : undefined);
      else if (product !== form.product) fillBeneficiary(form, product);
    }),
  );
  bindClick(`#${page}_bank`, () =>
    banks.whenLoaded(() =>
      openItemPicker(`${page}_bank`, book.banks ?? [], bankLabel, form.bank, (bank) => {
        form.bank = bank;
        clearHolder(form);
        showBank(form);
      }),
    ),
  );
  bindClick(`#${page}_contacts`, () => pickContactPhone(form));
  bindClick(`#${page}_clear`, () => setNumber(form, ""));
  bindEvent(`#${page}_number`, "input", () => clearHolder(form));
  bindClick(`#${page}_check`, () => {
    clearHolder(form);
    fetchHolder(form, (holder) => showHolder(form, holder));
  });
  // The bank offers only monthly transfers
  const monthly = getText("auto_payment.period_month");
  bindClick(`#${page}_period`, () => openItemPicker(`${page}_period`, [monthly], String, monthly, () => {}));
  showPickedText(`${page}_period`, monthly);
  bindClick(`#${page}_day`, () =>
    openItemPicker(`${page}_day`, DAYS, dayLabel, form.day, (day) => {
      form.day = day;
    }),
  );
  bindClick(`#${page}_save`, () => saveBeneficiary(form));
  fillForm(form, initial, entry);
  openFormPage(book, Boolean(entry));
}

const DAYS = Array.from({ length: LAST_DAY_OF_MONTH }, (_, i) => i + 1);

const dayLabel = (day: number): string =>
  day === LAST_DAY_OF_MONTH ? getText("auto_payment.end_of_month") : String(day).padStart(2, "0");

/** Fills in the whole form from the entry `saved`, or empties it. */
function fillForm(form: BeneficiaryForm, product?: TransferProduct, saved: BookEntry = {}): void {
  const { page, automatic } = form;
  const { transferDay, transferAmount, message } = saved;
  fillBeneficiary(form, product, saved);
  form.day = Number(transferDay) || 1;
  showPickedText(`${page}_day`, dayLabel(form.day));
  writeValue(`#${page}_amount`, transferAmount);
  writeValue(`#${page}_message`, message);
  fillAutomaticOptions(automatic, saved);
  // The form for bills has the same check box, and may have disabled it
  enableAutomaticOptions(automatic, true);
}

/** Fills in the beneficiary's fields from the entry `saved`, or empties them. The monthly transfer on the form stays as it is. */
function fillBeneficiary(form: BeneficiaryForm, product?: TransferProduct, saved: BookEntry = {}): void {
  const { page, book, banks } = form;
  const { objectValue, bankName, benefitBankId } = saved;
  const kind = product && beneficiaryKindOf(product);
  form.product = product;
  form.bank = benefitBankId ? findListedBank(book, { benefitBankId, benefitBankName: bankName ?? "" }) : undefined;
  showPickedText(`${page}_product`, product && shortProductName(product));
  const needsBank = kind?.bank === "picked";
  showIf(`#${page}_bank`, needsBank);
  showBank(form);
  if (needsBank && !book.banks) banks.load([(...ends) => fetchBanks(form, ...ends)]);
  writeValue(`#${page}_numberLabel`, kind && getText(kind.label));
  for (const field of find(`#${page}_number`)) if (kind) field.setAttribute("placeholder", getText(kind.placeholder));
  showIf(`#${page}_contacts`, baseCodeOf(product?.productCode) === "CT");
  setNumber(form, saved.inputValue);
  if (objectValue) showHolder(form, { name: objectValue, bankName, bankCode: benefitBankId });
}

function setNumber(form: BeneficiaryForm, number?: string): void {
  writeValue(`#${form.page}_number`, number);
  clearHolder(form);
}

/** Removes the holder when the number or the bank changes, so that no money goes to one person under the name of another. */
function clearHolder(form: BeneficiaryForm): void {
  form.holder = undefined;
  form.visit.dropAnswer("holder");
  clearElement(`#${form.page}_found`);
}

function showHolder(form: BeneficiaryForm, holder: AccountHolder): void {
  const isBankFound = form.product && beneficiaryKindOf(form.product)?.bank === "found";
  form.holder = holder;
  const facts: Fact[] = [
    [getText("auto_payment.full_name"), holder.name, "full"],
    [getText("auto_payment.bank_label"), Boolean(isBankFound) && (holder.bankName ?? ""), "full"],
  ];
  for (const list of find(`#${form.page}_found`)) setHtml(list, factRows(facts));
}

const showBank = ({ page, bank }: BeneficiaryForm) => showPickedText(`${page}_bank`, bank && bankLabel(bank));

/** Returns an entry's bank from the loaded list, or `savedBank` itself if the list doesn't have it. */
const findListedBank = ({ banks }: Book, savedBank: Bank): Bank =>
  banks?.find(({ benefitBankId }) => benefitBankId === savedBank.benefitBankId) ?? savedBank;

/** Loads the banks to choose from, and chooses the first for a new beneficiary. A saved one stays with its own bank. */
function fetchBanks(form: BeneficiaryForm, loaded: () => void, failureOptions: FailureOptions): void {
  const { book, visit, product, entry } = form;
  visit.load(
    "getRecentlyBankList",
    { header: { productCode: product?.productCode ?? "" } },
    {
      ...failureOptions,
      topic: "banks",
      done({ listIbftBank }) {
        book.banks = toArray(listIbftBank);
        form.bank = entry ? form.bank && findListedBank(book, form.bank) : book.banks[0];
        showBank(form);
        loaded();
      },
    },
  );
}

function pickContactPhone(form: BeneficiaryForm): void {
  const useContact = (contacts: unknown) => {
    const [contact] = toArray(contacts as { phone?: string });
    if (contact?.phone) setNumber(form, contact.phone);
  };
  pickContacts({ multiple: false, isPNContact: true }, form.visit.unlessLeft(useContact));
}
