import { openAuthenPage } from "./confirming/page.ts";
import { actionBack, startPage } from "./password/page.ts";
import "./settings.css";

/** What native, markup and remembered calls reach of the settings, referrals, feedback and guides. */
export const names = {
  AuthenAccount: { openAuthenPage },
  PassSetting: { startPage, actionBack },
};
