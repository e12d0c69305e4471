import { type AnyAdapterRequest, callAdapter, makeAdapterService, TransactionService } from "../../backend/adapter.ts";
import { isSuccess } from "../../backend/failures.ts";
import type { Answer, FunctionName, RequestFields, SignedValues } from "../../backend/functions.ts";
import { askForOTP, type OtpStep } from "../../backend/otp.ts";
import { readAnswer } from "../../core/answer.ts";
import { continueTransactionCodes, SHOP_COMMIT_TIMEOUT, sessionEndCodes } from "../../core/constants.ts";
import { log } from "../../core/log.ts";
import { callByName, runCallback } from "../../core/names.ts";
import { isEmptyText } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { makeHomeOpener, openHome } from "../../screen/pages/home.ts";
import { signOutIfSessionEnded } from "../../session/session.ts";
import { PROCESSING_NOTICES } from "../../session/unreadOutcomes.ts";
import { getText } from "../../texts/texts.ts";
import { clearOTPFields, continueCountdown, pauseCountdown, stopCountdown } from "../otpPages/countdown.ts";

/** Sends requests to the bank's ZelvoService, which takes them without the envelope, as `TransactionService` does. */
export const ZelvoService = makeAdapterService("ZelvoService", "zelvoService", ["transId", "productCode", "requestId"]);

interface Commit extends AnyAdapterRequest {
  authType?: unknown;
  /** A function, or a published function's name. Runs after a refusal that allows another try, if `authType` says that no OTP is needed. */
  reCallFunctionName?: unknown;
}

/**
 * Commits a transaction with the OTP from the app's own OTP page. `refused` runs if the bank refuses and no other OTP can be tried. If the
 * outcome is unknown, the customer reads that the payment is being processed, and no callback runs.
 */
export function commitWithPageOTP<F extends FunctionName>(
  service: Pick<typeof ZelvoService, "call">,
  fn: F,
  data: RequestFields<F> & Commit,
  done: (answer: Answer<F>) => void,
  refused: (answer: Answer<F>) => void = openHome,
  signed?: SignedValues,
): void {
  const goHome = makeHomeOpener();
  const showUnknownOutcome = () => {
    stopCountdown();
    showPersistentNotice(PROCESSING_NOTICES.payment(), { label: getText("common.close_return"), handler: goHome });
  };
  pauseCountdown();
  service.call(fn, data, {
    signed,
    timeout: SHOP_COMMIT_TIMEOUT,
    answered(response) {
      const code = response.resultCode;
      const answer = readAnswer<Answer<F>>(response);
      if (isSuccess(code)) done(answer);
      else if (isEmptyText(code)) showUnknownOutcome();
      else if (sessionEndCodes.includes(code)) signOutIfSessionEnded(answer);
      else if (continueTransactionCodes.includes(code)) {
        continueCountdown();
        popUp(answer.resultDesc, { label: getText("common.tryagain"), handler: () => askForOTPAgain(data) });
      } else {
        stopCountdown();
        popUp(answer.resultDesc, { handler: () => refused(answer) });
      }
    },
    unanswered: showUnknownOutcome,
  });
}

function askForOTPAgain({ authType, reCallFunctionName: again, ...data }: Commit): void {
  const goOn = (...result: unknown[]) => (typeof again === "string" ? callByName(again, result) : runCallback(again, ...result));
  if (authType && Number(authType) === 0) askForOTP({ ...(data as OtpStep), authType }, goOn);
  else clearOTPFields();
}

/** Sends the bank a request and logs whether it answers. */
export function pingService(): void {
  callAdapter(
    { adapter: TransactionService.getName(), procedure: "TransactionService_pingService", parameters: [] },
    {
      timeout: 30_000,
      onAnswer: () => log("ping service successfully"),
      unanswered: (problem) => log(`ping service failure: ${JSON.stringify(problem)}`),
    },
  );
}
