import { log } from "../core/log.ts";
import { state } from "../core/state.ts";
import { timeout } from "../core/values.ts";
import { hideLoading, showLoading } from "../native/plugins.ts";
import { hiddenIconHeader } from "../screen/fields/marks.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { changePageMobile, loadHome } from "../screen/pages/navigation.ts";
import { getText } from "../texts/texts.ts";
import { type DialogMode, isGuardOpen, query, queryDoVerify, type Sent } from "./client.ts";
import type { Answer, Ask, FunctionName, RequestParts } from "./functions.ts";
import { type OtpInit, type OtpResult, openOTPPageAuto } from "./otp.ts";

/** What a feature says about its transaction. `order` is what the customer has confirmed. */
export interface Transaction<O, I extends FunctionName, C extends FunctionName> {
  initiate: I;
  ask(order: O): Ask<I> & RequestParts;
  /** Runs when the initiation was refused, after its dialog unless `dialog` hides that. */
  refused?(answer?: Answer<I>): void;
  dialog?: DialogMode;

  /** For the OTP step: as a rule the answer with `authType`, which says whether a code is needed. */
  handOver(answer: Answer<I>, order: O): OtpInit;

  commit: C;
  confirm(code: OtpResult, order: O, answer: Answer<I>): (Ask<C> & RequestParts) | Promise<Ask<C> & RequestParts>;

  /** The page that tells of the success. It shows whatever `fillResult` does or has yet to ask for. */
  resultPage: string;
  fillResult(answer: Answer<C>, order: O): void;
}

const IDLE: Sent = { state: "answered", session: 0 };
const AT_LEAST = 3000;

/** The last request of any transaction. While it is out, its customer starts no other and commits none. */
let request = IDLE;
const isUnderWay = () => request.state === "out" && request.session === state.session;
let startsAgain = 0;

/**
 * The road of every transaction, from the tap that confirms it to its result page: initiation, code, commit. It works on a
 * copy of `order`, so that what was confirmed is what is carried out. A tap while one is under way does nothing.
 */
export function runTransaction<O, I extends FunctionName, C extends FunctionName>(given: O, steps: Transaction<O, I, C>): void {
  if (isUnderWay() || Date.now() < startsAgain) {
    log("A transaction is under way");
    return;
  }
  startsAgain = Date.now() + AT_LEAST;
  const order = structuredClone(given);
  const refused = (answer?: Answer<I>) => {
    startsAgain = 0;
    steps.refused?.(answer);
  };
  sendInTurn(
    () => steps.ask(order),
    (ask) => query(steps.initiate, ask, (answer) => askForCode(order, steps, answer), refused, steps.dialog),
  );
}

/** Commits with each code that the customer enters, until one is accepted. */
function askForCode<O, I extends FunctionName, C extends FunctionName>(
  order: O,
  steps: Transaction<O, I, C>,
  answer: Answer<I>,
): void {
  let commitsAgain = 0;
  openOTPPageAuto(steps.handOver(answer, order), (code) => {
    if (isUnderWay()) return log("A commit is under way");
    sendInTurn(
      () => steps.confirm(code, order, answer),
      (ask) => {
        commitsAgain = Date.now() + AT_LEAST;
        return queryDoVerify(steps.commit, ask, (done) => showResult(steps.resultPage, () => steps.fillResult(done, order)));
      },
      commitsAgain,
    );
  });
  // Without a code the commit is on its way already, and the indicator stays on for it
  if (!isUnderWay()) hideLoading();
}

/** Sends once the guard is open: a request of a transaction is never dropped, and never forces the guard. */
async function sendInTurn<A>(prepare: () => A | Promise<A>, send: (ask: A) => Sent | undefined, notBefore = 0): Promise<void> {
  const turn: Sent = { state: "out", session: state.session };
  request = turn;
  let sent: Sent | undefined;
  showLoading();
  try {
    const ask = await prepare();
    while (!isGuardOpen() || Date.now() < notBefore) await timeout(100);
    // What was confirmed in one session is never sent in the next
    if (turn.session !== state.session) return;
    // The answer that opened the guard may have taken it away
    showLoading();
    sent = send(ask);
  } finally {
    if (request === turn) request = sent ?? IDLE;
    if (!sent) hideLoading();
  }
}

/** Shows a result page, from which the only way on leads out of the flow. */
export function showResult(page: string, fill: () => void): void {
  // It goes with its view when the customer signs out or changes the language
  if (!document.getElementById(page)) {
    popUp(getText("bankService.savings.alert.notice.success"), { handler: loadHome });
    return;
  }
  try {
    fill();
  } catch (fault) {
    // The customer must learn that it was carried out, whatever is wrong with the details
    reportError(fault);
  }
  changePageMobile(page, () => {
    state.pagesHistory = [];
    hiddenIconHeader("HIDDEN", page);
  });
}
