import { type Safe, safe } from "../../core/markup.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { say } from "../../texts/texts.ts";
import type { Competition } from "../functions.ts";
import { picture } from "../pictures.ts";

/** A picture that opens a competition or a topic. */
export const tile = ({ competitionImage, competitionName }: Competition, id: string): Safe =>
  safe`<button type="button" class="event">${picture(id, competitionImage, competitionName || say("Sự kiện", "Event"))}</button>`;

export const sayNoEvent = (): void => popUp(say("Không tìm thấy sự kiện", "This event wasn't found"));
