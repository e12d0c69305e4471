import { attempt } from "../core/attempt.ts";
import { sessionScope } from "../core/scope.ts";
import { format } from "../core/values.ts";
import { isOTPOpen } from "../native/otpScreen.ts";
import { money } from "../platform/widgets/money.ts";
import { find } from "../screen/elements.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { addPersistentNotice, showPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { bringReceipt } from "../screen/pages/changePage.ts";
import { forgetPages } from "../screen/pages/history.ts";
import { loadHome } from "../screen/pages/home.ts";
import { bringBack } from "../screen/pages/loader.ts";
import { isPageShown, shownPageScope } from "../screen/place/currentPage.ts";
import { blockLeaving, isLeavingBlocked, isWaiting, whenInterruptible } from "../screen/place/waiting.ts";
import { timeAlone } from "../screen/receipt.ts";
import { customerScope, isSignedIn } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import { isOutcomeUnknown } from "./closedPage.ts";

// How a success is shown. The table in backend/commit says when which way is taken

interface ResultOptions {
  /** When it was carried out, as the page writes it: now, by `timeAlone`, when nothing is said. */
  time?: string;
  /** Runs once the page stands, or the notice in place of it has been closed. */
  told?(): void;
  /** What a notice says where there is no such page. */
  success?(): string;
}

/**
 * Shows a result page with its time. The only way on from there leads out of the flow. Nobody leaves before it stands: whoever doesn't
 * see that it was carried out does it again.
 */
export function showResult(
  page: string,
  fill: () => void = () => {},
  { time = timeAlone(), told, success = successText }: ResultOptions = {},
): void {
  const session = sessionScope();
  const allowLeaving = blockLeaving();
  const stands = () => {
    allowLeaving();
    forgetPages();
    told?.();
  };
  const isMissing = () => {
    allowLeaving();
    showSuccessNotice(success(), told);
  };
  // It goes with its view when the customer signs out or changes the language
  bringBack(page, () => {
    if (session.isOver()) return;
    if (!document.getElementById(page)) return isMissing();
    setValueElement(`#${page}_time`, time);
    // The customer must learn that it was carried out, whatever is wrong with the details
    attempt(fill, () => {});
    bringReceipt(page, stands, isMissing);
  });
}

const successText = () => getText("bankService.savings.alert.notice.success");

/** For whoever can't be shown a result page. */
export function showSuccessNotice(success = successText(), told?: () => void): void {
  const handler = () => {
    loadHome();
    told?.();
  };
  showPersistentNotice(success, { handler });
}

/** Whom or what a transaction is for, and how much, as far as money moves. */
export interface Brief {
  what: string;
  sum?: unknown;
  /** What has come of it, where the bank's success doesn't mean that all of it has gone through. */
  outcome?: string;
}

/** What a notice says of a transaction that the bank has carried out. */
export function earlierTransactionText({ what, sum, outcome }: Brief): string {
  const named = [what, money(sum)].filter(Boolean).join(", ");
  return outcome
    ? format(say("Giao dịch trước đó của Quý khách: {0}. {1}.", "Your earlier transaction: {0}. {1}."), named, outcome)
    : format(
        say("Giao dịch trước đó của Quý khách đã thành công: {0}.", "Your earlier transaction has gone through: {0}."),
        named,
      );
}

/**
 * Tells of a success whose customer has gone on since. A notice names it, so that nobody takes it for what they are paying now, and
 * leaves that payment's code and pages as they are. It offers the receipt; to whoever is paying it comes again afterwards and offers
 * it then, and whoever has signed out gets the notice alone. `told` runs after the notice, unless they go to the receipt, which runs it.
 */
export function showLateSuccess(brief: Brief, showReceipt: () => void, told: () => void, settle: () => void): void {
  const close = getText("common.close");
  const goOn = () => {
    settle();
    afterPayment(told);
  };
  const seeReceipt = () => {
    if (!isSignedIn()) return goOn();
    settle();
    showReceipt();
  };
  // The receipt may hold what they have paid for, such as a card's code
  const seeLater = () => {
    settle();
    afterLeavingPage(() => afterPayment(() => showLateSuccess(brief, showReceipt, told, settle)));
  };
  const buttons = () => {
    if (!isSignedIn()) return { label: close, handler: goOn };
    if (isPaying() || isAnyShown(".confirm-page")) return { label: close, handler: seeLater };
    return { label: say("Xem biên lai", "See the receipt"), handler: seeReceipt, labelClose: close, handlerClose: goOn };
  };
  addPersistentNotice(earlierTransactionText(brief), buttons(), customerScope())();
}

const isAnyShown = (pages: string): boolean => find(pages).some(({ id }) => isPageShown(id));

/** Up to the receipt: that may hold what they have paid for, and no way leads back to it. */
const isPaying = () =>
  isOTPOpen() ||
  isLeavingBlocked() ||
  isOutcomeUnknown() ||
  isAnyShown(".result-page") ||
  (isWaiting() && isAnyShown(".confirm-page"));

/** At once, unless the customer is paying something: then it waits until they have left the page on which that ends. */
export function afterPayment(f: () => void): void {
  if (isPaying()) afterLeavingPage(() => afterPayment(f));
  else f();
}

/**
 * Once they have gone somewhere else and no money moves, unless they have signed out. They are still there while they read that nobody
 * knows, which closes the page: its receipt may come below that.
 */
function afterLeavingPage(f: () => void): void {
  const customer = customerScope();
  const goOn = () => {
    if (!customer.isOver()) f();
  };
  // A refusal leads to native's home, where there is no page to wait for
  whenInterruptible(() => (isPageShown("") ? goOn() : shownPageScope().whenOver(() => whenInterruptible(goOn))));
}
