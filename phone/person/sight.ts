import { hasCalledOffTooLate } from "../bank/wallet/shops.ts";
import type { Phone } from "../phone.ts";

/** What is before somebody. */
export interface Sight {
  isLoading: boolean;
  /** They have confirmed something, and the bank has it before it. */
  isMoneyMoving: boolean;
  /** Whether anything goes on by itself: an answer that will come, or a timer. */
  isAnythingToCome: boolean;
  /** What turns on the page in the place of something that is to come. */
  spinner?: Element;
  /** What shows the markup of its text. */
  raw?: Element;
  /** What lies over the screen, native's and the page's own. */
  layers: SeenLayer[];
  hasCalledOffTooLate: boolean;
}

interface SeenLayer {
  element: Element;
  /** What a dialog says, beside its title and its buttons. Only dialogs have it. */
  words?: string;
  /** It was opened on another page or at an earlier visit to this one, or came when the customer had gone back. */
  isStray: boolean;
}

/** What only whoever holds the phone knows. */
export interface Circumstances {
  isAnythingToCome(): boolean;
  /** The back key was what they pressed last. */
  hasGoneBack(): boolean;
}

/** Gives what tells what is before somebody now. It remembers at which visit to which page each layer was opened. */
export function watch(phone: Phone, { isAnythingToCome, hasGoneBack }: Circumstances): () => Sight {
  let before: unknown;
  let visit = {};
  let openedAt = new Map<Element, object>();

  return () => {
    const page = phone.web.contentDocument;
    const isOnPage = phone.front === "web";
    const shown = (isOnPage && page?.querySelector(".ui-page-active")) || undefined;
    const now = shown ?? phone.front;
    if (now !== before) visit = {};
    before = now;

    const own = phone.layers.map(({ element }) => element);
    const open = [...own, ...openIn(page)];
    const cameLate = (layer: Element) => hasGoneBack() && wordsOf(layer) === undefined;
    const known = openedAt;
    openedAt = new Map(open.map((layer) => [layer, known.get(layer) ?? (cameLate(layer) ? {} : visit)]));
    // What is open on another page waits there
    const seen = open.filter((layer) => own.includes(layer as HTMLElement) || (isOnPage && !layer.closest(OTHER_PAGE)));
    return {
      isLoading: phone.loading,
      isMoneyMoving: phone.moving.size > 0,
      isAnythingToCome: isAnythingToCome(),
      spinner: [...(shown?.querySelectorAll(".spinner") ?? [])].find((spinner) => spinner.checkVisibility()),
      raw: [...(shown ? [shown] : []), ...seen].find(({ textContent }) => MARKUP.test(textContent ?? "")),
      layers: seen.map((element) => ({
        element,
        words: wordsOf(element),
        isStray: openedAt.get(element) !== visit && !mayStay(phone, element),
      })),
      hasCalledOffTooLate: phone.bank.customers.some(hasCalledOffTooLate),
    };
  };
}

/** People type no line breaks as markup, and may type the rest. */
const MARKUP = /<br\b/i;
const OTHER_PAGE = "[data-role=page]:not(.ui-page-active)";
/** The page's own dialogs, lists and sheets. */
const IN_PAGE = "[role=dialog], [role=listbox], .bg-overlay, .pp-bottom-page";

const openIn = (page: Document | null): Element[] =>
  [...(page?.querySelectorAll(IN_PAGE) ?? [])].filter((layer) => !layer.closest("[hidden], .hidden"));

function wordsOf(layer: Element): string | undefined {
  const isNative = layer.ownerDocument === document;
  // Native's other layers are screens of their own
  const parts = isNative ? layer.querySelectorAll(":scope > .message") : layer.matches("[role=dialog]") ? layer.children : [];
  if (parts.length === 0) return undefined;
  return [...parts]
    .filter((part) => !part.matches("h2, .title, .title-popup, .title-row, .buttons, button"))
    .map((part) => part.textContent?.trim() || part.querySelector("img")?.src || "")
    .join("");
}

/**
 * A notice is read wherever it stands, and only a question belongs to its page. The screen for a code stays while its payment is out,
 * wherever native leads; and when native fails to close it.
 */
const mayStay = ({ calls, loading }: Phone, layer: Element): boolean =>
  layer.querySelectorAll(":scope > .buttons > button").length === 1 ||
  (layer.querySelector(".code") !== null &&
    (loading || calls.filter(({ plugin }) => plugin === "OTPPlugin").at(-1)?.action === "close"));
