/*
 * Lets the customer pick one of a few fixed codes and answers the page with an entry that carries
 * the category and provider it asked about.
 */
import { pickFrom } from "./lists.ts";
import { type MakePlugins, record, text } from "./plugin.ts";

/** Codes that were paid before, for whichever provider the page asks about. */
const CODES = ["PD0100234567", "PD0100765432", "0912345678"];

export const history: MakePlugins = (phone) => ({
  TransactionHistoryPlugin: {
    show: async ([asked]) => {
      const { categoryCode, providerCode } = record(asked);
      const rows = CODES.map((inputValue) => ({
        title: inputValue,
        desc: text(providerCode),
        entry: { categoryCode, providerCode, productCode: providerCode, inputValue, addFavourite: "Y" },
      }));
      const title = phone.say("Giao dịch đã lưu", "Saved transactions");
      // If no row was picked, the answer is undefined instead of an error.
      return (await pickFrom(phone, rows, { title, empty: phone.say("Chưa có giao dịch", "No transactions yet") }))?.entry;
    },
  },
});
