import { attempt } from "../core/attempt.ts";
import { tellSurely } from "../screen/layers/mustRead.ts";
import { bringReceipt } from "../screen/pages/changePage.ts";
import { hideIcons } from "../screen/pages/header.ts";
import { forgetPages } from "../screen/pages/history.ts";
import { loadHome } from "../screen/pages/home.ts";
import { holdHere } from "../screen/place/waiting.ts";
import { getText } from "../texts/texts.ts";

/**
 * Shows a result page, from which the only way on leads out of the flow. Nobody leaves before it stands: whoever doesn't see that
 * it was carried out does it again.
 */
export function showResult(page: string, fill: () => void, shown?: () => void): void {
  // It goes with its view when the customer signs out or changes the language
  if (!document.getElementById(page)) return tellSuccess();
  // The customer must learn that it was carried out, whatever is wrong with the details
  attempt(fill, () => {});
  const letGo = holdHere();
  const stands = () => {
    letGo();
    forgetPages();
    hideIcons(page);
    shown?.();
  };
  const isMissing = () => {
    letGo();
    tellSuccess();
  };
  bringReceipt(page, stands, isMissing);
}

/** For whoever can't be shown a result page. */
export const tellSuccess = (): void => tellSurely(getText("bankService.savings.alert.notice.success"), { handler: loadHome });
