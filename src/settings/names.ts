import { signedIn } from "../session/prompt.ts";
import { openConfirmingSettings } from "./confirming/page.ts";
import * as feedback from "./feedback/page.ts";
import * as password from "./password/page.ts";
import * as referral from "./referral/page.ts";
import "./settings.css";

/** The functions of settings, referrals and feedback that native and views call by name. */
export const names = {
  AuthenAccount: { openAuthenPage: signedIn(openConfirmingSettings) },
  PassSetting: { startPage: signedIn(password.openPasswordSettings), actionBack: password.goBackOneStep },
  SendOpinion: { startPage: feedback.openFeedback },
  ShareObj: { startPage: referral.openReferral, addUserInviteSharing: referral.saveReferrerFromPush },
};
