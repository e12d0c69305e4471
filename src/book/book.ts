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

/** One visit to the transaction book: made afresh each time it is opened, so that it always shows what the bank has now. */
export interface Book {
  visit: Visit;
  screen: BookScreen;
  categoryCode: string;
  /** The service's name, as native gives it. */
  title: string;
  tab: Tab;
  /** What the bank has answered. */
  entries: Partial<Record<Tab, BookEntry[]>>;
  /** Lists to choose from, asked for once a visit. */
  groups: { items?: ServiceGroup[] };
  banks?: Bank[];
  products?: TransferProduct[];
  /** Those to choose from on the form. */
  cards?: KnownCards;
}

/** The book is shown on two screens: whole, and only its credit cards. */
export interface BookScreen {
  view: string;
  page: string;
  /** Where an entry is added and changed. */
  form: string;
  shows(entry: BookEntry): boolean;
  /** Opens the form: empty, or with an entry to change. */
  open(book: Book, entry?: BookEntry): void;
  /** The same for a card, which may have an entry. */
  openCard(book: Book, cardId: string, entry?: BookEntry): void;
  title(book: Book): string;
  formTitle(book: Book, isEdit: boolean): string;
  /** Whether a book without any entry leads to the form at once. */
  startsWithForm: boolean;
  cards: CardRules;
}

/** What each screen asks and writes of credit cards. */
export interface CardRules {
  takes(card: Card): boolean;
  /** Chosen for an entry whose rule isn't known here. */
  otherRule?: RepaymentRule;
  scheduleType?: "MONTH";
  /** Written of a new card that isn't repaid automatically. */
  without: Pick<EntryRequest, "lastValue" | "accountEwallet">;
  /** Whether a repayment that is registered can only be ended by taking the entry out. */
  staysRegistered?: true;
  /** Whether a changed order says all that the form knows. A new one always does. */
  tellsAll?: true;
  /** Whether the customer agrees to the terms anew for each account. */
  agreesByAccount?: true;
}

export const openBook = (screen: BookScreen, visit: Visit, categoryCode = "", title = ""): Book => ({
  visit,
  screen,
  categoryCode,
  title,
  tab: "TT",
  entries: {},
  groups: {},
});

/** The bank's own credit card repayment, and the group of services that it stands in. */
export const CARD_REPAYMENT = "PAY_MASTER_CREDIT_CARD";
export const CARD_GROUP = "D_PAYBILL_CREDIT_CARD";

export const isCard = ({ productCode }: BookEntry): boolean => Boolean(productCode?.includes(CARD_REPAYMENT));

/** Whether the bank pays for an entry by itself. For a card it does so by another word, but others write it by either. */
export const isAutomatic = ({ saveStatus }: BookEntry): boolean => saveStatus === "SO" || saveStatus === "CO";

/** The other entries for a card. Whoever else writes into the book may have left several. */
export const othersFor = ({ entries }: Book, cardId?: string, entry?: BookEntry): BookEntry[] =>
  (entries.TT ?? []).filter((one) => (!entry || one.id !== entry.id) && isCard(one) && one.inputValue === cardId);

/** The ids of cards that the bank repays by an order of this app's which has yet to be written into the book. */
export const unshownCards = new Set<string | undefined>();

/** Whether an entry is the last to say that the bank repays its card, or should say so: the order ends with it. */
export const holdsRepayment = (book: Book, entry: BookEntry): boolean =>
  isCard(entry) &&
  (isAutomatic(entry) || unshownCards.has(entry.inputValue)) &&
  !othersFor(book, entry.inputValue, entry).some(isAutomatic);

/** As the day of a monthly transfer: the last of the month. */
export const LAST_DAY = 32;

/** The rule that stands unless the customer chooses another. */
export const MINIMUM: RepaymentRule = "POAA0001";

export const RULES = { POAA0001: "auto_payment.minAmount", POAA0002: "auto_payment.allAmount" } satisfies Record<
  RepaymentRule,
  TextKey
>;

/** Nothing for a rule that isn't known here. */
export const ruleOf = ({ lastValue = "" }: BookEntry): RepaymentRule | undefined =>
  Object.hasOwn(RULES, lastValue) ? (lastValue as RepaymentRule) : undefined;
