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

/** The opened transaction book, with what the bank has answered so far. Made anew at each opening, to show what the bank has now. */
export interface Book {
  visit: Visit;
  screen: BookScreen;
  categoryCode: string;
  /** The service's name, as native gives it. */
  title: string;
  tab: Tab;
  /** The entries of each tab, once the bank has sent them. */
  entries: Partial<Record<Tab, BookEntry[]>>;
  /** Lists for the form's pickers. They are fetched only once, even if the entries are loaded anew. */
  groups: { items?: ServiceGroup[] };
  banks?: Bank[];
  products?: TransferProduct[];
  /** The cards to choose from on the form. */
  cards?: KnownCards;
}

/** A screen that shows the book: the whole of it, or only its credit cards. */
export interface BookScreen {
  view: string;
  page: string;
  /** The page on which an entry is added or changed. */
  form: string;
  shows(entry: BookEntry): boolean;
  /** Opens the form: empty, or with an entry to change. */
  open(book: Book, entry?: BookEntry): void;
  /** Opens the form for a card, with its entry if it has one. */
  openCard(book: Book, cardId: string, entry?: BookEntry): void;
  title(book: Book): string;
  formTitle(book: Book, isEdit: boolean): string;
  /** True when an empty book opens the form at once. */
  startsWithForm: boolean;
  cards: CardRules;
}

/** How the two screens differ in what they ask and save about credit cards. */
export interface CardRules {
  /** True when the screen is for this type of card. */
  takes(card: Card): boolean;
  /** The rule that is chosen for an entry whose own rule the app doesn't know. Without it, the customer has to choose. */
  otherRule?: RepaymentRule;
  scheduleType?: "MONTH";
  /** Saved with a new card that isn't repaid automatically. */
  without: Pick<EntryRequest, "lastValue" | "accountEwallet">;
  /** True when a registered repayment can't be switched off on the form. It ends when the entry is deleted or gets another payee. */
  staysRegistered?: true;
  /** True when a changed repayment is sent with the whole state of the form. A new one always is. */
  tellsAll?: true;
  /** True when the customer has to accept the terms again for each account. */
  agreesByAccount?: true;
}

/** Returns the book of a new visit, with no entries loaded yet. */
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
/** The category of services that has the bank's credit card repayment. */
export const CARD_GROUP = "D_PAYBILL_CREDIT_CARD";

/** True for an entry of the bank's own credit card repayment. */
export const isCardEntry = ({ productCode }: BookEntry): boolean => Boolean(productCode?.includes(CARD_REPAYMENT));

/**
 * True when the bank pays an entry by itself each month. The app saves "CO" for a card and "SO" for the rest, but others may write either.
 */
export const isPaidAutomatically = ({ saveStatus }: BookEntry): boolean => saveStatus === "SO" || saveStatus === "CO";

/** Returns the entries for a card, without `entry` itself. Others who write into the book may have left several. */
export const otherEntriesOfCard = ({ entries }: Book, cardId?: string, entry?: BookEntry): BookEntry[] =>
  (entries.TT ?? []).filter((one) => (!entry || one.id !== entry.id) && isCardEntry(one) && one.inputValue === cardId);

/** Ids of cards that the bank repays by an order of this app, while no entry of the book says so yet. */
export const unrecordedRepayments = new Set<string | undefined>();

/** True when the bank repays an entry's card and no other entry says so: when this one goes, the repayment has to end too. */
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
