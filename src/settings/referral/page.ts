import { startVisit, type Visit } from "../../backend/visit.ts";
import { findIn, showIf } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { isSignedIn } from "../../session/user.ts";
import { saveReferrer, showInvitations } from "./invitations.ts";
import { showReport } from "./report.ts";

const PAGE = "shareMRVPage";

/** Opens the page on which customers invite friends and see who has joined. If they aren't signed in, it only offers to share the app. */
export function openReferral(): void {
  const visit = startVisit(PAGE);
  loadView("view/term-of-use/share", () => {
    showIf(findIn(PAGE, ".signed-in"), isSignedIn());
    const tabs = findIn(PAGE, ".tabs > button");
    bindClick(tabs, (tab) => showTab(visit, tab));
    if (tabs[0]) showTab(visit, tabs[0]);
    changePage(PAGE);
  });
}

/** Saves who has invited the customer, by the code from a push message. If that succeeds, opens the referral page. */
export const saveReferrerFromPush = (inviteCode = ""): void => saveReferrer(String(inviteCode), openReferral);

function showTab(visit: Visit, chosen: HTMLElement): void {
  for (const tab of findIn(PAGE, ".tabs > button")) {
    tab.classList.toggle("active", tab === chosen);
    tab.ariaSelected = String(tab === chosen);
    showIf(tab.getAttribute("aria-controls"), tab === chosen);
  }
  if (!isSignedIn()) return;
  if (chosen.dataset.value === "LIST") showReport(visit);
  else showInvitations(visit);
}
