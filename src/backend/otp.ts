import { log } from "../core/log.ts";
import { thisSession } from "../core/scope.ts";
import { isEmptyObj, isObject } from "../core/values.ts";
import { isAndroid } from "../native/device.ts";
import { closeOTP, openOTP } from "../native/otpScreen.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { say } from "../texts/texts.ts";

/** What an initiation tells the OTP step, as a rule its answer with `authType` added. */
export interface OtpInit {
  /** How the customer confirms. 0 or nothing: without a code. */
  authType?: unknown;
  transId?: string | null;
  /** The id of the code that was sent. */
  hiddenTransId?: string | null;
  challengeCode?: string | null;
}

/** What the commit carries. `otp` is null when no code was needed. */
export interface OtpResult {
  otp: string | null;
  otpId: string;
  transId: string;
}

/**
 * Asks for the code that confirms a transaction, on native's OTP screen, and goes on with every code that is entered there:
 * the screen stays open until the commit has ended. Goes on at once when no code is needed.
 */
export function openOTPPageAuto(init: OtpInit, onContinue: (result: OtpResult, close?: () => void) => void): void {
  const authType = isObject(init) ? init.authType || 0 : undefined;
  const type = Number.parseFloat(String(authType));
  if (authType === undefined) popUp(say("Phương thức xác thực không xác định (1)!", "Unknown way of confirming (1)"));
  // A type that can't be read must never pass for "no code needed"
  else if (isEmptyObj(authType) || Number.isNaN(type))
    popUp(say("Phương thức xác thực không xác định (2)!", "Unknown way of confirming (2)"));
  else askForCode(type, init, onContinue);
}

function askForCode(type: number, init: OtpInit, onContinue: (result: OtpResult, close?: () => void) => void): void {
  const transId = init.transId || "";
  const otpId = init.hiddenTransId || "";
  if (type === 0) {
    onContinue({ otp: null, otpId, transId });
    return;
  }
  const otpStatus = Math.trunc(type);
  log("OTP screen", { transId, otpStatus, otpId });
  const session = thisSession();
  openOTP({ transId, otpStatus, otpId, hideTransId: !transId, challengeCode: init.challengeCode || "" }, (answer) => {
    // The customer has signed out, and the transaction with them
    if (session.isOver()) return closeOTP();
    onContinue(isAndroid() ? { otp: String(answer ?? ""), otpId, transId } : (answer as OtpResult), closeOTP);
  });
}
