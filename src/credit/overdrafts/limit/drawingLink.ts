import { type Safe, safe } from "../../../core/markup.ts";
import { findIn } from "../../../screen/elements.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText, say } from "../../../texts/texts.ts";
import { openOverdraftsToDraw } from "../draw.ts";

/** Returns a note for the receipt of a new limit, with a link for drawing on it. The text `before` comes first. */
export const drawingLinkNote = (before?: string): Safe =>
  safe`<p class="note">${before} ${say("Để rút tiền vay về Ví, Quý Khách bấm", "To draw the loan into your wallet, tap")}
    <button type="button" class="link">${say("VÀO ĐÂY", "HERE")}</button></p>`;

/** Makes the link in a receipt's note open the list of overdrafts to draw on. */
export function bindDrawingLink(receipt: string): void {
  const title = getText("title.OverDraft.queryListOverDraft");
  bindClick(findIn(receipt, ".note .link"), () => openOverdraftsToDraw({ categoryCode: "D_OVD_WITHDRAW_TO_EWALLET", title }));
}
