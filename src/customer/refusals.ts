import type { Reply } from "../backend/functions.ts";
import { callChildrenScreen } from "../native/screens.ts";
import { confirm, popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadHome } from "../screen/pages/home.ts";
import { openMapNative } from "../screen/taps/links.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { say } from "../texts/texts.ts";

// Refusals because the customer lacks something for a service, and where they can get it

const NO_BANK_ACCOUNT: readonly unknown[] = ["SAV-0102", "SAV-0167"];

/** Shows why the bank has refused. For a customer without a bank account, opens the page that leads to a branch instead. */
export function showRefusalOrBranch({ resultCode, resultDesc }: Partial<Reply>): void {
  if (NO_BANK_ACCOUNT.includes(resultCode)) openNearestBranch();
  else popUp(resultDesc);
}

/** Opens the page from which the customer finds the nearest branch on a map. */
export function openNearestBranch(): void {
  changePage("findNearlyPage");
  bindClick("#findNearlyPage_button", () => openMapNative());
}

/**
 * Shows the bank's refusal when it wants money in the customer's account first, and offers native's screen for paying in. `leave` is the
 * other button, which goes home by default.
 */
export function offerToPayIn(
  { resultDesc }: Reply,
  leave: { label?: string; handler: () => void } = { handler: loadHome },
): void {
  confirm(resultDesc, {
    label: say("Nộp tiền", "Pay in"),
    handler: () => callChildrenScreen({ categoryCode: "D_TRANSFER_TO_QVB_ACCOUNT", uiType: "UITransfer_QVBAccount" }),
    labelClose: leave.label,
    handlerClose: leave.handler,
  });
}
