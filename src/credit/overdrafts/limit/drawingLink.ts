import { type SafeHtml, safe } from "../../../core/markup.ts";
import { findIn } from "../../../screen/elements.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText, say } from "../../../texts/texts.ts";
import { openOverdraftsToDraw } from "../draw.ts";

/** Returns a receipt's note with a link for drawing money from the overdraft, after the text `before`. `bindDrawingLink` binds the link. */
export const drawingLinkNote = (before?: string): SafeHtml =>
  safe`<p class="note">${before} ${say("Để rút tiền vay về Ví, Quý Khách bấm", "To draw the loan into your wallet, tap")}
    <button type="button" class="link">${say("VÀO ĐÂY", "HERE")}</button></p>`;

/** Makes the link of `drawingLinkNote` on a receipt open the list of overdrafts to draw money from. */
export function bindDrawingLink(receiptPage: string): void {
  const title = getText("title.OverDraft.queryListOverDraft");
  bindClick(findIn(receiptPage, ".note .link"), () => openOverdraftsToDraw({ categoryCode: "D_OVD_WITHDRAW_TO_EWALLET", title }));
}
