import { readAnswer } from "../core/answer.ts";
import { continueTransactionCodes, errorEKYC, errorUsers } from "../core/constants.ts";
import { log } from "../core/log.ts";
import { beginScope, sessionScope } from "../core/scope.ts";
import { isEmptyStr } from "../core/values.ts";
import { clearOTPInput, closeOTP, continueTimer, pauseTimer } from "../native/otpScreen.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { addPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { homeFromHere } from "../screen/pages/home.ts";
import { isNativeInFront, pageScope } from "../screen/place/currentPage.ts";
import { blockLeaving } from "../screen/place/waiting.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { type Mark, markUnsettled, NOTICES, settleOnceRead } from "../session/unsettled.ts";
import { customerScope } from "../session/user.ts";
import { getText } from "../texts/texts.ts";
import { closePageForOrders } from "./closedPage.ts";
import { isSuccess, leadsHome, openAgreeDialog } from "./failures.ts";
import type { Answer, Ask, FunctionName, PartialHeader, Reply, RequestParts, Sending } from "./functions.ts";
import { type SentRequest, sendRequest, type Transport } from "./requests.ts";

// What becomes of a commit. From the moment that native has it, the phone keeps a mark of it (session/unsettled). Whose mark is still
// there after a sign-out or a reload reads at their next sign-in that it is being processed.
//
//   State of the commit                 The customer is shown                     Its mark ends
//   out                                 the loading indicator, and can't leave    not yet
//   refused                             the bank's reason                         at once
//   carried out                         the receipt (result: showResult)          after a second in sight (settleOnceRead)
//   in doubt: no answer or result code  "being processed" (mustRead), then home   when they close that notice
//   carried out late, notice unread     the receipt, below that notice            a second after they close that notice
//   carried out late, they went on      a notice that names it (tellOfEarlier)    when they close that notice, at the latest
//
// They went on if they have closed "being processed" or signed out. Four words, here and in those files:
//   doubt   the time in which nobody knows what the bank has done
//   read    the customer has had it in sight for a second, or has closed its notice
//   settle  to end the mark
//   told    what a service does once its customer has been shown the success, such as opening the shop's own page

/** The last commit of each transaction, by function and id. The bank may count anew for the next customer. */
const commits = new Map<string, SentRequest>();

export interface CommitSending extends Sending {
  /** In place of the envelope. */
  by?: Transport;
  /** No code leads home or asks for something else first. */
  isPlain?: true;
}

export interface CommitHandling<F extends FunctionName> extends CommitSending {
  /** The money has moved, which the customer learns by this; nobody leaves before it has returned. */
  done(answer: Answer<F>): void;
  /**
   * Runs in place of it once the customer has gone on: they may be paying something else. `settle` is to be called when they have read
   * of it.
   */
  doneLate?(answer: Answer<F>, settle: () => void): void;
  /** The bank has refused, and nothing moved. Runs after the last dialog; without it the app goes home. */
  refused?(answer: Answer<F>): void;
  /** Nothing moved, and the customer stays where they can confirm again. */
  again?(): void;
  /** Where the customer finds out what has become of it, when nobody knows; their balance when nothing is said. */
  look?: string;
}

/**
 * Sends the commit of a transaction while native's OTP screen may still be open, and closes that screen when the commit has
 * ended. The same commit isn't sent again unless its code was refused.
 */
export function sendCommit<F extends FunctionName>(
  fn: F,
  ask: Ask<F> & RequestParts,
  handling: CommitHandling<F>,
): SentRequest | undefined {
  const { header, transId, otpId }: { header?: PartialHeader; transId?: unknown; otpId?: unknown } = ask;
  const id = header?.transId || transId || otpId;
  const transaction = [fn, id].join(" ");
  const last = commits.get(transaction);
  const earlier = last && !last.session.isOver() ? last.state : "answered";
  // Without an id nobody can tell whether it is the same, once the earlier one is over
  if (earlier === "out" || (id && earlier !== "answered")) {
    log(`Sent before: ${fn}`);
    return;
  }

  const customer = customerScope();
  // Nobody leaves while the money may be moving
  const [page, goHome, allowLeaving] = [pageScope(), homeFromHere(), blockLeaving()];
  const doubt = beginScope(sessionScope());
  let mark: Mark | undefined;
  const settle = () => mark?.settle();
  let hasReadOfDoubt = false;
  const finish = (response: Reply) => {
    sent.state = "carried out";
    // "Being processed" may still stand: closing it must no longer lead home, away from the receipt
    doubt.end();
    const session = sessionScope();
    closeOTP(() => {
      // Native may take a while to close that screen: whoever has signed in by then must not get this receipt
      if (session.isOver()) return;
      try {
        handling.done(readAnswer<Answer<F>>(response));
      } finally {
        allowLeaving();
        settleOnceRead(settle);
      }
    });
  };
  const leave = () => {
    hasReadOfDoubt = true;
    settle();
    goHome();
  };
  const unknown = () => {
    closePageForOrders(page);
    closeOTP(
      addPersistentNotice(NOTICES.payment(handling.look), { label: getText("common.close_return"), handler: leave }, doubt),
    );
    allowLeaving();
  };
  const sent = sendRequest(fn, ask, {
    by: handling.by,
    signed: handling.signed,
    timeout: handling.timeout,
    handedOver() {
      pauseTimer();
      // Only a commit that moves no money has a `look`: its customer is later asked to check, not to look at their balance
      mark = markUnsettled(handling.look ? "order" : "payment");
    },
    notSent() {
      allowLeaving();
      handling.again?.();
    },
    answered: (response) => {
      // The empty text is one of the ways in which the bank writes success; no code at all says nothing
      if (response.resultCode !== "" && isEmptyStr(response.resultCode)) return unknown();
      if (isSuccess(response.resultCode)) return finish(response);
      allowLeaving();
      settle();
      routeRefusedCommit(readAnswer<Answer<F>>(response), response.resultCode, goHome, handling);
    },
    failed: unknown,
    // The money has moved all the same, and the customer must learn of it; nobody else may
    late: (response) => {
      if (!isSuccess(response.resultCode) || customer.isOver()) return;
      const hasGoneOn = hasReadOfDoubt || sent.session.isOver();
      if (!handling.doneLate || !hasGoneOn) return finish(response);
      sent.state = "carried out";
      mark?.keepQuietIn(customer);
      handling.doneLate(readAnswer<Answer<F>>(response), settle);
    },
  });
  commits.set(transaction, sent);
  return sent;
}

function routeRefusedCommit<F extends FunctionName>(
  answer: Answer<F>,
  code: unknown,
  goHome: () => void,
  { refused = goHome, again, isPlain }: CommitHandling<F>,
): void {
  const text = answer.resultDesc;
  const session = sessionScope();
  const leave = () => {
    goHome();
    // That screen may close onto this page
    closeOTP(isNativeInFront() ? homeFromHere() : undefined);
  };
  const goOn = () => {
    if (!session.isOver()) refused(answer);
  };
  const end = (handler: () => void) => popUp(text, { label: getText("common.close_return"), handler });
  const tellCaller = () => closeOTP(goOn);

  if (errorUsers.includes(code)) signOutIfSessionEnded(answer);
  else if (continueTransactionCodes.includes(code)) {
    again?.();
    popUp(text, { label: getText("common.tryagain"), handler: askForCodeAgain });
  } else if (isPlain) popUp(text, { handler: tellCaller });
  else if (leadsHome(code) || code === "OTP_FAIL_OVER_INPUT") end(leave);
  else if (errorEKYC.includes(code)) openAgreeDialog(text, sessionScope(), leave, again);
  else end(tellCaller);
}

function askForCodeAgain(): void {
  setTimeout(() => {
    clearOTPInput();
    continueTimer();
  }, 1000);
}
