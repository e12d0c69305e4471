/*
 * Hands the page's bank requests, signatures and code encryption to the phone's bank. A request
 * first needs a connection; one with an `otp` then counts as unanswered until `withTimeout`
 * settles it with the bank's answer or the page's time limit.
 */
import type { Phone } from "../phone.ts";
import { asRecord, type ShellPart } from "./plugin.ts";

/** Makes native's actions for requests to the bank, signatures and encryption. */
export const makeAdapterActions = (phone: Phone) =>
  ({
    AdapterPlugin: {
      invoke: ([, , envelope, milliseconds]) => {
        // Thrown before the bank is asked, so an offline request can't move money.
        if (!phone.online) throw phone.say("Không có kết nối mạng", "No network connection");
        if ("otp" in asRecord(envelope.body)) phone.unansweredCommits.add(envelope);
        const answer = phone.bank.ask(envelope.clientHeader.function, envelope, phone.customer).then((body) => ({ body }));
        // A timeout only ends the page's wait. The bank has already been asked and may still carry
        // out the request.
        return withTimeout(phone, milliseconds, answer).finally(() => phone.unansweredCommits.delete(envelope));
      },
      // Keeps the last nine digits without leading zeros: 1700000123456 gives "123456". Two calls
      // within one millisecond get the same id.
      generateClientRequestId: () => String(Date.now() % 1_000_000_000),
    },
    AppPlugin: {
      sign: ([joined]) => phone.bank.sign(joined),
      getAdapters: () => ({
        restAdapter: "RestAdapter",
        zelvoService: "ZelvoService",
        transactionService: "TransactionService",
      }),
      getAppVersion: () => phone.device.appVersion,
    },
    EncryptPlugin: {
      encryptOTP: ([code]) => phone.bank.sign(code),
      encryptNewPIN: ([pin]) => phone.bank.sign(pin),
    },
  }) satisfies ShellPart;

/** Returns the promise of an answer. Rejects if that takes longer than `ms` milliseconds. 0 means no limit. */
export function withTimeout<T>({ later }: Phone, ms: number, answer: Promise<T>): Promise<T> {
  if (!ms) return answer;
  return new Promise((done, fail) => {
    const cancel = later(ms, () => fail("Hết thời gian chờ"));
    // Stops the timer once the answer or its error is in. An answer after the timeout changes
    // nothing, as the promise has settled.
    answer.then(done, fail).finally(cancel);
  });
}
