import type { AnyAnswer } from "../backend/functions.ts";
import { openCurrentSystemScreen } from "../native/screens.ts";
import { confirm, popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { openHome } from "../screen/pages/home.ts";
import { openBranchMap } from "../screen/taps/links.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { say } from "../texts/texts.ts";

// Refusals because the customer lacks something for a service, such as an account, and where they can get it

const NO_BANK_ACCOUNT: readonly unknown[] = ["SAV-0102", "SAV-0167"];

/** Shows the bank's reason for a refusal. If the customer has no bank account, opens the page that helps them find a branch instead. */
export function showRefusalOrBranch({ resultCode, resultDesc }: Partial<AnyAnswer>): void {
  if (NO_BANK_ACCOUNT.includes(resultCode)) openNoBankAccountPage();
  else popUp(resultDesc);
}

/** Opens the page that asks a customer without a bank account to go to a branch. Its button opens native's map of the branches. */
export function openNoBankAccountPage(): void {
  changePage("findNearlyPage");
  bindClick("#findNearlyPage_button", () => openBranchMap());
}

/** Shows a refusal for lack of money. One button opens native's screen for paying in. The other is `leave`, which by default goes home. */
export function offerToPayIn(
  { resultDesc }: AnyAnswer,
  leave: { label?: string; handler: () => void } = { handler: openHome },
): void {
  confirm(resultDesc, {
    label: say("Nộp tiền", "Pay in"),
    handler: () => openCurrentSystemScreen({ categoryCode: "D_TRANSFER_TO_QVB_ACCOUNT", uiType: "UITransfer_QVBAccount" }),
    labelClose: leave.label,
    handlerClose: leave.handler,
  });
}
