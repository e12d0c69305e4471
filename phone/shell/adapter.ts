import { type MakePlugins, record, text, unanswered } from "./plugin.ts";

/** The road to the bank: the page hands over an envelope, native sends it and signs for it. */
export const adapter: MakePlugins = (phone) => ({
  AdapterPlugin: {
    invoke: ([, , envelope, timeout]) => {
      if (!phone.online) throw phone.say("Không có kết nối mạng", "No network connection");
      const asked = text(record(record(envelope).clientHeader).function);
      return Promise.race([
        phone.bank.ask(asked, envelope, phone.customer).then((body) => ({ body })),
        outOfTime(Number(timeout)),
      ]);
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

const outOfTime = (ms: number) => (ms ? new Promise((_, fail) => setTimeout(() => fail("Hết thời gian chờ"), ms)) : unanswered);
