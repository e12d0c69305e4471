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

/** The texts that may be needed before a screen has opened. The build puts them into index.html. */
export const atOnce = { ...common, ...shell, ...accountStatus };

/**
 * All Vietnamese texts by key, for the table that the page loads. The bank has agreed to the keys: add none. Other texts are written where
 * they are shown, in `say` or `data-en`, with the same English everywhere.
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
