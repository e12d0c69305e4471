import type { TextKey } from "../keys.ts";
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

/** All English texts by key. The build makes the table from them that the page loads. */
const english: Record<TextKey, string> = {
  ...common,
  ...shell,
  ...accountStatus,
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

export default english;
