import type { Phone } from "../phone.ts";
import { type Part, record } from "./plugin.ts";

/** The road to the bank: the page hands over an envelope, native sends it and signs for it. */
export const adapter = (phone: Phone) =>
  ({
    AdapterPlugin: {
      invoke: ([, , envelope, milliseconds]) => {
        if (!phone.online) throw phone.say("Không có kết nối mạng", "No network connection");
        if ("otp" in record(envelope.body)) phone.moving.add(envelope);
        const answer = phone.bank.ask(envelope.clientHeader.function, envelope, phone.customer).then((body) => ({ body }));
        return inTime(phone, milliseconds, answer).finally(() => phone.moving.delete(envelope));
      },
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
  }) satisfies Part;

/** Nothing of an answer that came stays behind, however many there are. */
export function inTime<T>({ later }: Phone, ms: number, answer: Promise<T>): Promise<T> {
  if (!ms) return answer;
  return new Promise((done, fail) => {
    const stop = later(ms, () => fail("Hết thời gian chờ"));
    answer.then(done, fail).finally(stop);
  });
}
