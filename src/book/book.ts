import type { Visit } from "../backend/visit.ts";
import type { TextKey } from "../texts/keys.ts";
import type {
  Bank,
  BookEntry,
  Card,
  EntryRequest,
  KnownCards,
  RepaymentRule,
  ServiceGroup,
  Tab,
  TransferProduct,
} from "./functions.ts";

/** The open transaction book, with what the bank has answered so far. Made anew at each opening, to show what the bank has now. */
export interface Book {
  visit: Visit;
  screen: BookScreen;
  categoryCode: string;
  /** The service's name, or "" if it isn't known. */
  title: string;
  tab: Tab;
  entries: Partial<Record<Tab, BookEntry[]>>;
  /** The groups of services to choose from. Like `banks` and `products`, they stay when the entries are loaded anew. */
  groups: { items?: ServiceGroup[] };
  banks?: Bank[];
  products?: TransferProduct[];
  cards?: KnownCards;
}

/** One of the two screens that show the transaction book: `WHOLE_BOOK`, or `CARDS_ONLY` with nothing but credit cards. */
export interface BookScreen {
  /** The view with `page` and `formPage`. Load it before you open either. */
  view: string;
  page: string;
  formPage: string;
  /** True for entries that the screen's list shows. */
  shows(entry: BookEntry): boolean;
  /** Opens the form to add an entry, or to change `entry`. */
  openForm(book: Book, entry?: BookEntry): void;
  /** Opens the form to add a credit card, or to change `entry`, which is that card's. */
  openCardForm(book: Book, cardId: string, entry?: BookEntry): void;
  title(book: Book): string;
  formTitle(book: Book, isEdit: boolean): string;
  /** True when the form opens at once if the tab has no entries at all. */
  startsWithForm: boolean;
  cardRules: CardRules;
}

/** How the two screens differ in what they ask and save about credit cards. */
export interface CardRules {
  /** True for cards of a type that the form offers. */
  accepts(card: Card): boolean;
  /** The rule chosen at first for an entry whose own rule the app doesn't know. Without it, the customer has to choose. */
  fallbackRule?: RepaymentRule;
  scheduleType?: "MONTH";
  /** Saved with a new card that isn't repaid automatically. */
  fieldsWithoutRepayment: Pick<EntryRequest, "lastValue" | "accountEwallet">;
  /** True when a registered repayment can't be switched off on the form. It ends when the entry is deleted or gets another payee. */
  locksRepayment?: true;
  /** True when a changed repayment is sent with the whole state of the form. A new one always is. */
  sendsFormState?: true;
  /** True when the customer has to accept the terms again whenever they change the entry or choose another account. */
  needsTermsPerAccount?: true;
}

/** Returns the state of a newly opened transaction book, still without entries. `categoryCode` and `title` are the opened service's. */
export const makeBook = (screen: BookScreen, visit: Visit, categoryCode = "", title = ""): Book => ({
  visit,
  screen,
  categoryCode,
  title,
  tab: "TT",
  entries: {},
  groups: {},
});

/** The product code of the bank's own credit card repayment. */
export const CARD_REPAYMENT = "PAY_MASTER_CREDIT_CARD";
/** The code of the service group that has the bank's own credit card repayment. */
export const CARD_GROUP = "D_PAYBILL_CREDIT_CARD";

/** True for an entry of the bank's own credit card repayment. */
export const isCardEntry = ({ productCode }: BookEntry): boolean => Boolean(productCode?.includes(CARD_REPAYMENT));

/** True when the bank pays an entry automatically. For a card, the app saves "CO", but older entries may have "SO". */
export const isPaidAutomatically = ({ saveStatus }: BookEntry): boolean => saveStatus === "SO" || saveStatus === "CO";

/** Returns a card's loaded entries except `entry`. There may be several, as branches and earlier apps write into the book too. */
export const otherEntriesOfCard = ({ entries }: Book, cardId?: string, entry?: BookEntry): BookEntry[] =>
  (entries.TT ?? []).filter((other) => (!entry || other.id !== entry.id) && isCardEntry(other) && other.inputValue === cardId);

/** The ids of cards whose repayment the app has registered at the bank but not yet saved in an entry. */
export const unrecordedRepayments = new Set<string | undefined>();

/**
 * True when an entry's credit card is repaid automatically and no other entry says so. Before you delete such an entry, call
 * `cancelRepaymentBeforeChange`.
 */
export const isOnlyRepaymentEntry = (book: Book, entry: BookEntry): boolean =>
  isCardEntry(entry) &&
  (isPaidAutomatically(entry) || unrecordedRepayments.has(entry.inputValue)) &&
  !otherEntriesOfCard(book, entry.inputValue, entry).some(isPaidAutomatically);

/** The `transferDay` that means the last day of the month. */
export const LAST_DAY_OF_MONTH = 32;

/** The rule to repay the minimum amount, which applies unless the customer chooses another. */
export const MINIMUM_AMOUNT: RepaymentRule = "POAA0001";

export const RULE_TEXTS = { POAA0001: "auto_payment.minAmount", POAA0002: "auto_payment.allAmount" } satisfies Record<
  RepaymentRule,
  TextKey
>;

/** Returns how much of a card's debt is repaid for an entry, or undefined for a rule that the app doesn't know. */
export const repaymentRuleOf = ({ lastValue = "" }: BookEntry): RepaymentRule | undefined =>
  Object.hasOwn(RULE_TEXTS, lastValue) ? (lastValue as RepaymentRule) : undefined;
