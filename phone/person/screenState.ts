import { hasCancelledPaidOrder } from "../bank/wallet/shops.ts";
import type { Phone } from "../phone.ts";

/** What the customer has on screen at a moment. */
export interface ScreenState {
  isLoading: boolean;
  /** The customer has confirmed something, and the bank hasn't answered yet. */
  isMoneyMoving: boolean;
  /** True while an answer or a timer is still to come. */
  isAnythingToCome: boolean;
  /** A spinner on the page, which stands for something that is still loading. */
  spinner?: Element;
  /** An element that shows a text with its markup. */
  rawMarkup?: Element;
  /** Open dialogs, lists and screens over the page, native's and the page's own. */
  layers: SeenLayer[];
  hasCancelledPaidOrder: boolean;
}

interface SeenLayer {
  element: Element;
  /** A dialog's text without title and buttons. Undefined for other layers. */
  message?: string;
  /**
   * True if the layer belongs elsewhere: it was opened on another page or at an earlier visit to this one, or came after the
   * customer had gone back.
   */
  isStray: boolean;
}

/** What the test alone knows of the moment. */
export interface TestState {
  isAnythingToCome(): boolean;
  /** True if the customer's last step was the back key. */
  hasGoneBack(): boolean;
}

/** Returns a function that reads what is on screen now. It remembers on which page each layer was opened, so call it often. */
export function makeScreenReader(phone: Phone, { isAnythingToCome, hasGoneBack }: TestState): () => ScreenState {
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
    const open = [...own, ...findPageLayers(page)];
    const cameLate = (layer: Element) => hasGoneBack() && messageOf(layer) === undefined;
    const known = openedAt;
    openedAt = new Map(open.map((layer) => [layer, known.get(layer) ?? (cameLate(layer) ? {} : visit)]));
    // Layers inside a page that isn't shown can't be seen
    const seen = open.filter((layer) => own.includes(layer as HTMLElement) || (isOnPage && !layer.closest(OTHER_PAGE)));
    return {
      isLoading: phone.loading,
      isMoneyMoving: phone.unansweredCommits.size > 0,
      isAnythingToCome: isAnythingToCome(),
      spinner: [...(shown?.querySelectorAll(".spinner") ?? [])].find((spinner) => spinner.checkVisibility()),
      rawMarkup: [...(shown ? [shown] : []), ...seen].find(({ textContent }) => MARKUP.test(textContent ?? "")),
      layers: seen.map((element) => ({
        element,
        message: messageOf(element),
        isStray: openedAt.get(element) !== visit && !mayOutlastPage(phone, element),
      })),
      hasCancelledPaidOrder: phone.bank.customers.some(hasCancelledPaidOrder),
    };
  };
}

/** Only line breaks count: customers may type other markup themselves. */
const MARKUP = /<br\b/i;
const OTHER_PAGE = "[data-role=page]:not(.ui-page-active)";
/** The page's own dialogs, lists and sheets. */
const IN_PAGE = "[role=dialog], [role=listbox], .bg-overlay, .pp-bottom-page";

const findPageLayers = (page: Document | null): Element[] =>
  [...(page?.querySelectorAll(IN_PAGE) ?? [])].filter((layer) => !layer.closest("[hidden], .hidden"));

/** Returns the text of a dialog without its title and buttons, or undefined if the layer is no dialog. */
function messageOf(layer: Element): string | undefined {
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
 * True for layers that may stay when the page changes: a notice with one button, and the OTP screen while its payment is on its
 * way or when native has failed to close it.
 */
const mayOutlastPage = ({ calls, loading }: Phone, layer: Element): boolean =>
  layer.querySelectorAll(":scope > .buttons > button").length === 1 ||
  (layer.querySelector(".code") !== null &&
    (loading || calls.filter(({ plugin }) => plugin === "OTPPlugin").at(-1)?.action === "close"));
