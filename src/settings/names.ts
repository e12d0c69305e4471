import { signedIn } from "../session/prompt.ts";
import { openAuthenPage } from "./confirming/page.ts";
import * as feedback from "./feedback/page.ts";
import * as password from "./password/page.ts";
import * as referral from "./referral/page.ts";
import "./settings.css";

/** What native, markup and remembered calls reach of the settings, referrals and feedback. */
export const names = {
  AuthenAccount: { openAuthenPage: signedIn(openAuthenPage, 0) },
  PassSetting: { startPage: signedIn(password.openPassword), actionBack: password.actionBack },
  SendOpinion: { startPage: feedback.openFeedback },
  ShareObj: { startPage: referral.openReferral, addUserInviteSharing: referral.addUserInviteSharing },
};
