import { startVisit, type Visit } from "../../backend/visit.ts";
import { findIn, showIf } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { isSignedIn } from "../../session/user.ts";
import { nameReferrer, offerInvitations } from "./invitations.ts";
import { openReport } from "./report.ts";

const PAGE = "shareMRVPage";

/** Helps customers to bring their friends along. Whoever isn't signed in can only share the app. */
export function openReferral(): void {
  const visit = startVisit(PAGE);
  loadPage("view/term-of-use/share", () => {
    showIf(findIn(PAGE, ".signed-in"), isSignedIn());
    const tabs = findIn(PAGE, ".tabs > button");
    bindClick(tabs, (tab) => showTab(visit, tab));
    if (tabs[0]) showTab(visit, tabs[0]);
    changePage(PAGE);
  });
}

/** For an invitation that came as a push message: whoever has sent it has brought the customer along. */
export const addUserInviteSharing = (inviteCode = ""): void => nameReferrer(String(inviteCode), openReferral);

function showTab(visit: Visit, chosen: HTMLElement): void {
  for (const tab of findIn(PAGE, ".tabs > button")) {
    tab.classList.toggle("active", tab === chosen);
    tab.ariaSelected = String(tab === chosen);
    showIf(tab.getAttribute("aria-controls"), tab === chosen);
  }
  if (!isSignedIn()) return;
  if (chosen.dataset.value === "LIST") openReport(visit);
  else offerInvitations(visit);
}
