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

/** What may be said before any screen has opened. The page as it ships carries these along. */
export const atOnce = { ...common, ...shell, ...accountStatus };

/**
 * Every Vietnamese text by its key. The build writes the table from it that the page fetches.
 *
 * The tables are agreed with the bank and take no new keys. What a key says in both languages is said by the key; any other text
 * stands where it is shown, in `say` or `data-en`, and has the same English wherever that is.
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
