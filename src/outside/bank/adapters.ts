import {
  type AnyAdapterRequest,
  callAdapter,
  makeAdapterService,
  showAdapterFailure,
  TransactionService,
} from "../../backend/adapter.ts";
import { isSuccess } from "../../backend/failures.ts";
import type { Answer, FunctionName, RequestFields, SignedValues } from "../../backend/functions.ts";
import { askForOTP, type OtpInit } from "../../backend/otp.ts";
import { readAnswer } from "../../core/answer.ts";
import { continueTransactionCodes, DIALOG_MODE, sessionEndCodes, TRANS_TIMEOUT } from "../../core/constants.ts";
import { log } from "../../core/log.ts";
import { callNamed, runCallback } from "../../core/names.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadHome } from "../../screen/pages/home.ts";
import { signOutIfSessionEnded } from "../../session/session.ts";
import { getText } from "../../texts/texts.ts";
import { clearOTPValue, setOTPCountDownContinue, setOTPCountDownPause, stopCountdown } from "../otpPages/countdown.ts";

/** The second of the bank's two services that take requests without the envelope. The first is `TransactionService`. */
export const ZelvoService = makeAdapterService("ZelvoService", "zelvoService", ["transId", "productCode", "requestId"]);

interface Commit extends AnyAdapterRequest {
  authType?: unknown;
  /** Runs after a refusal that allows another try, if `authType` is "0" (no OTP needed): a function, or the name of a published one. */
  reCallFunctionName?: unknown;
}

/** Commits a transaction with the OTP from the app's own OTP page. If the bank refuses the OTP, the customer can enter another. */
export function commitWithPageOTP<F extends FunctionName>(
  service: Pick<typeof ZelvoService, "call">,
  fn: F,
  data: RequestFields<F> & Commit,
  done: (answer: Answer<F>) => void,
  failed: (answer: Answer<F>) => void = loadHome,
  signed?: SignedValues,
): void {
  setOTPCountDownPause();
  service.call(fn, data, {
    signed,
    timeout: TRANS_TIMEOUT,
    answered(response) {
      const code = response.resultCode;
      const answer = readAnswer<Answer<F>>(response);
      if (isSuccess(code)) done(answer);
      else if (sessionEndCodes.includes(code)) signOutIfSessionEnded(answer);
      else if (continueTransactionCodes.includes(code)) {
        setOTPCountDownContinue();
        popUp(answer.resultDesc, { label: getText("common.tryagain"), handler: () => askForOTPAgain(data) });
      } else {
        stopCountdown();
        popUp(answer.resultDesc, { handler: () => failed(answer) });
      }
    },
    failed(problem) {
      setOTPCountDownContinue();
      showAdapterFailure(problem, DIALOG_MODE.ALWAYS);
    },
  });
}

function askForOTPAgain({ authType, reCallFunctionName: again, ...data }: Commit): void {
  const goOn = (...result: unknown[]) => (typeof again === "string" ? callNamed(again, result) : runCallback(again, ...result));
  if (authType && Number(authType) === 0) askForOTP({ ...(data as OtpInit), authType }, goOn);
  else clearOTPValue();
}

/** Sends the bank a request only to log whether it answers. */
export function pingService(): void {
  callAdapter(
    { adapter: TransactionService.getName(), procedure: "TransactionService_pingService", parameters: [] },
    {
      timeout: 30_000,
      onSuccess: () => log("ping service successfully"),
      onFailure: (problem) => log(`ping service failure: ${JSON.stringify(problem)}`),
    },
  );
}
