import { hasCancelledPaidOrder } from "../bank/wallet/shops.ts";
import type { Phone } from "../phone.ts";

/** What is on the customer's screen at one moment. */
export interface ScreenState {
  isLoading: boolean;
  /** True while the phone has `unansweredCommits`. */
  isMoneyMoving: boolean;
  /** True while an answer or a timer is still to come. */
  isAnythingPending: boolean;
  /** A spinner on the page, if there is one. */
  spinner?: Element;
  /** An element that shows a text with HTML tags, if there is one. */
  rawMarkup?: Element;
  /** The dialogs, lists and screens over the page, both native's and the page's own. */
  layers: SeenLayer[];
  /** True if the bank was asked to cancel a payment that it had carried out. */
  hasCancelledPaidOrder: boolean;
}

interface SeenLayer {
  element: Element;
  /** A dialog's text without title and buttons. Undefined for other layers. */
  message?: string;
  /**
   * True if the layer doesn't belong to the page on screen. It was opened over another page or before the customer left this one, or it
   * opened after they had gone back.
   */
  isStray: boolean;
}

/** What only the test knows, and not the phone. */
export interface TestState {
  isAnythingPending(): boolean;
  /** True if the customer's last step was the back key. */
  hasGoneBack(): boolean;
}

/** Makes a function that reads what is on screen. Call it often, as it remembers over which page each layer has opened. */
export function makeScreenReader(phone: Phone, { isAnythingPending, hasGoneBack }: TestState): () => ScreenState {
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
    const cameLate = (layer: Element) => hasGoneBack() && readMessage(layer) === undefined;
    const known = openedAt;
    openedAt = new Map(open.map((layer) => [layer, known.get(layer) ?? (cameLate(layer) ? {} : visit)]));
    // The customer can't see layers inside a hidden page
    const seen = open.filter((layer) => own.includes(layer as HTMLElement) || (isOnPage && !layer.closest(OTHER_PAGE)));
    return {
      isLoading: phone.loading,
      isMoneyMoving: phone.unansweredCommits.size > 0,
      isAnythingPending: isAnythingPending(),
      spinner: [...(shown?.querySelectorAll(".spinner") ?? [])].find((spinner) => spinner.checkVisibility()),
      rawMarkup: [...(shown ? [shown] : []), ...seen].find(({ textContent }) => MARKUP.test(textContent ?? "")),
      layers: seen.map((element) => ({
        element,
        message: readMessage(element),
        isStray: openedAt.get(element) !== visit && !mayOutlastPage(phone, element),
      })),
      hasCancelledPaidOrder: phone.bank.customers.some(hasCancelledPaidOrder),
    };
  };
}

/** Only line breaks count, as customers may type other markup themselves. */
const MARKUP = /<br\b/i;
const OTHER_PAGE = "[data-role=page]:not(.ui-page-active)";
/** The page's own dialogs, lists and sheets. */
const IN_PAGE = "[role=dialog], [role=listbox], .bg-overlay, .pp-bottom-page";

const findPageLayers = (page: Document | null): Element[] =>
  [...(page?.querySelectorAll(IN_PAGE) ?? [])].filter((layer) => !layer.closest("[hidden], .hidden"));

/** Returns a dialog's text without title and buttons. Undefined if the layer isn't a dialog. */
function readMessage(layer: Element): string | undefined {
  const isNative = layer.ownerDocument === document;
  // Of native's layers, only dialogs have a message
  const parts = isNative ? layer.querySelectorAll(":scope > .message") : layer.matches("[role=dialog]") ? layer.children : [];
  if (parts.length === 0) return undefined;
  return [...parts]
    .filter((part) => !part.matches("h2, .title, .title-popup, .title-row, .buttons, button"))
    .map((part) => part.textContent?.trim() || part.querySelector("img")?.src || "")
    .join("");
}

/**
 * True for layers that may stay open when the page changes: a dialog with one button, and the OTP screen while the payment has no answer
 * or after native has failed to close it.
 */
const mayOutlastPage = ({ calls, loading }: Phone, layer: Element): boolean =>
  layer.querySelectorAll(":scope > .buttons > button").length === 1 ||
  (layer.querySelector(".code") !== null &&
    (loading || calls.filter(({ plugin }) => plugin === "OTPPlugin").at(-1)?.action === "close"));
