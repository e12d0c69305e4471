import { accountStatus } from "./accountStatus.ts";
import { accounts } from "./accounts.ts";
import { book } from "./book.ts";
import { common } from "./common.ts";
import { gifts } from "./gifts.ts";
import { loans } from "./loans.ts";
import { notices } from "./notices.ts";
import { overdraft } from "./overdraft.ts";
import { payment } from "./payment.ts";
import { platform } from "./platform.ts";
import { savings } from "./savings.ts";
import { settings } from "./settings.ts";
import { shell } from "./shell.ts";

/** The texts that may be needed before any screen has opened. The build puts them into index.html. */
export const atOnce = { ...common, ...shell, ...accountStatus };

/**
 * All Vietnamese texts by key. The build makes the table from them that the page loads.
 *
 * The tables are agreed with the bank and get no new keys. If a key has the text in both languages, use the key. Any other text is written
 * where it is shown, in `say` or `data-en`, with the same English everywhere.
 */
export default {
  ...atOnce,
  ...platform,
  ...payment,
  ...book,
  ...savings,
  ...overdraft,
  ...loans,
  ...accounts,
  ...gifts,
  ...notices,
  ...settings,
};
