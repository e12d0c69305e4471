import { type Safe, safe } from "../../core/markup.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { say } from "../../texts/texts.ts";
import type { Competition } from "../functions.ts";
import { picture } from "../pictures.ts";

/** Returns the button with the picture of a competition or a topic. */
export const competitionTile = ({ competitionImage, competitionName }: Competition, id: string): Safe =>
  safe`<button type="button" class="event">${picture(id, competitionImage, competitionName || say("Sự kiện", "Event"))}</button>`;

export const showEventNotFound = (): void => popUp(say("Không tìm thấy sự kiện", "This event wasn't found"));
