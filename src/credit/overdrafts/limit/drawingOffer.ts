import { type Safe, safe } from "../../../core/markup.ts";
import { findIn } from "../../../screen/elements.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText, say } from "../../../texts/texts.ts";
import { openOverdraftsToDraw } from "../draw.ts";

/** Leads from the receipt of a new limit on to drawing on it. What such a limit is may be said before. */
export const drawingOffer = (before?: string): Safe =>
  safe`<p class="note">${before} ${say("Để rút tiền vay về Ví, Quý Khách bấm", "To draw the loan into your wallet, tap")}
    <button type="button" class="link">${say("VÀO ĐÂY", "HERE")}</button></p>`;

export function bindDrawingOffer(receipt: string): void {
  const title = getText("title.OverDraft.queryListOverDraft");
  bindClick(findIn(receipt, ".note .link"), () => openOverdraftsToDraw({ categoryCode: "D_OVD_WITHDRAW_TO_EWALLET", title }));
}
