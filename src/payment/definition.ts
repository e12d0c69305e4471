import type { Quote } from "../funds/fee.ts";
import type { Row } from "../screen/tableRows.ts";
import type { TextKey } from "../texts/keys.ts";
import type { ItemText } from "./bills/ticks.ts";
import type { BillResult, Choice, ChoiceWithSource, Flow, PageFlow, Payment } from "./flow.ts";
import type { Bill, PaymentHeader, Provider } from "./functions.ts";

/** The page on which the customer chooses a source and a provider, and how it differs from those of other services. */
export interface ServicePage {
  /** The page's file in `public/`, without ".html". */
  view: string;
  /** The page's id. The ids of its elements begin with it. */
  page: string;
  /** The placeholder of the code field, unless the provider has its own. */
  placeholder?: TextKey;
  /** Providers may have a smallest amount, which native has as a setting. */
  hasMinimum?: true;
  /** The provider's `billType` says which of several bills may be paid. On other pages it is only saved with the payee. */
  hasBillTypes?: true;
  /** Stays on this page when the customer picks the shown provider again, even if the bank's list names another page for it. */
  keepsCurrentProvider?: true;
  /** Only providers in the list can be paid, as the list has their site or their page. On other pages a name and a code are enough. */
  requiresListedProvider?: true;
  /** Continue doesn't wait for the balance, and only the bank checks it. */
  ignoresBalance?: true;
  /** Loads what the page needs, then runs `show`, which opens it. The page may still be on screen from an earlier visit. */
  open?(flow: PageFlow, show: () => void): void;
  /** Asks the bank for the service's providers. By default with `getListProvider`. */
  fetchProviders?: FetchProviders;
}

/**
 * Asks the bank for the providers of a service. If that fails, `failed` runs before the customer is told why. It gets the bank's refusal,
 * or nothing if no answer came.
 */
export type FetchProviders = (flow: PageFlow, done: (providers: Provider[]) => void, failed?: (refusal?: object) => void) => void;

/** How one kind of provider is paid: its page, and where it differs from others. "Add a biller" in README.md lists what a new one needs. */
export interface BillerDefinition extends ServicePage {
  /** Asks the bank what the customer owes. By default with `getBillInfo`. */
  lookUp?: LookUp;
  /** The customer's code may have any character. By default only unaccented letters, digits, spaces and "-_./" are allowed. */
  takesAnyCharacter?: true;
  /** Returns the code in the form in which it is paid and saved, such as in capitals. */
  normalizeCode?(typed: string): string;
  /** Returns what the customer has filled in so far. Only for pages without a query. */
  readForm?(flow: Flow): BillResult;
  /** Functions that the page calls at taps, by name. They add to those that every biller has, or replace them. */
  taps?: Record<string, (flow: Flow) => void>;
  showResult?(flow: Flow, result: BillResult): void;
  /** Adds to an empty choice what the customer has chosen on the page so far. Missing if the page has no Continue button. */
  choose?(choice: Choice, flow: Flow): Choice;
  /** Asks the bank for the fee even if the choice has a problem. The customer is told of the problem after the answer. */
  asksFeeFirst?: true;
  /** The app checks that the balance covers the fees too. Otherwise only the bank does. */
  checksBalanceWithFees?: true;
  /** The request for the fee doesn't ask for the provider's promotions. */
  hasNoPromotions?: true;
  /** The header of the request for the fee names the provider. */
  namesProviderForFee?: true;
  /** Asks the bank for what the payment still needs, and adds it to the choice. */
  completeChoice?(flow: Flow, choice: ChoiceWithSource, done: (choice: ChoiceWithSource) => void): void;
  /** Returns the rows of the confirmation. By default those that the bank has set up for the provider. */
  confirmationRows?(choice: ChoiceWithSource, quote: Quote, flow: Flow): Row[];
  /** How the confirmation lists several bills, and the label of their sum. */
  severalBills?: { list(bills: Bill[]): ItemText[]; sumLabel(): string };
  /** True if the confirmation shows no total. */
  hidesTotal?(choice: ChoiceWithSource): boolean;
  /** Shows on the confirmation, in `place`, the amounts that the customer can still change. */
  showEditableAmounts?(flow: Flow, choice: ChoiceWithSource, place: HTMLElement): void;
  /** The label of the customer's code on confirmation and receipt. By default "customer code". */
  codeLabel?(): string;
  /** The receipt offers the entry in the transaction book only together with a reminder or automatic payment. */
  keepsOutOfBook?: true;
  /** Pays what the customer has confirmed, and shows the receipt. */
  pay(payment: Payment): void;
}

/** The customer's code at a provider, and the header of the request that looks it up. */
export interface BillQuery {
  sourceAndProvider: PaymentHeader;
  code: string;
}

export type OnFound = (result: BillResult) => void;
/** Asks the bank what a customer can pay. If that is nothing, tells them and doesn't run `onFound`. */
export type LookUp = (flow: Flow, query: BillQuery, onFound: OnFound) => void;
