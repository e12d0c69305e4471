import type { Reply } from "../backend/functions.ts";
import { callChildrenScreen } from "../native/screens.ts";
import { confirm, popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadHome } from "../screen/pages/home.ts";
import { openMapNative } from "../screen/taps/links.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { say } from "../texts/texts.ts";

// What a customer lacks for a service of the bank's, and where to get it

const NO_BANK_ACCOUNT: readonly unknown[] = ["SAV-0102", "SAV-0167"];

/** Shows a customer without a bank account the way to a branch, any other why the bank has refused. */
export function explainRefusal({ resultCode, resultDesc }: Partial<Reply>): void {
  if (NO_BANK_ACCOUNT.includes(resultCode)) showNearestBranch();
  else popUp(resultDesc);
}

export function showNearestBranch(): void {
  changePage("findNearlyPage");
  bindClick("#findNearlyPage_button", () => openMapNative());
}

/** The bank wants money in the customer's account there first: offers native's screen for it. */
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
