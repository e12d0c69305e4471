import type { Phone } from "../phone.ts";
import { type MakePlugins, record, text } from "./plugin.ts";

/** The road to the bank: the page hands over an envelope, native sends it and signs for it. */
export const adapter: MakePlugins = (phone) => ({
  AdapterPlugin: {
    invoke: ([, , envelope, timeout]) => {
      if (!phone.online) throw phone.say("Không có kết nối mạng", "No network connection");
      const asked = text(record(record(envelope).clientHeader).function);
      const answer = phone.bank.ask(asked, envelope, phone.customer).then((body) => ({ body }));
      return inTime(phone, Number(timeout), answer);
    },
    generateClientRequestId: () => String(Date.now() % 1_000_000_000),
  },
  AppPlugin: {
    sign: ([joined]) => phone.bank.sign(text(joined)),
    getAdapters: () => ({
      restAdapter: "RestAdapter",
      zelvoService: "ZelvoService",
      transactionService: "TransactionService",
    }),
    getAppVersion: () => phone.device.appVersion,
  },
  EncryptPlugin: {
    encryptOTP: ([code]) => phone.bank.sign(text(code)),
    encryptNewPIN: ([pin]) => phone.bank.sign(text(pin)),
  },
});

/** Nothing of an answer that came stays behind, however many there are. */
export function inTime<T>({ later }: Phone, ms: number, answer: Promise<T>): Promise<T> {
  if (!ms) return answer;
  return new Promise((done, fail) => {
    const stop = later(ms, () => fail("Hết thời gian chờ"));
    answer.then(done, fail).finally(stop);
  });
}
