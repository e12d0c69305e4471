import { type SafeHtml, safe } from "../../core/markup.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { say } from "../../texts/texts.ts";
import type { Competition } from "../functions.ts";
import { makePictureHtml } from "../pictures.ts";

/** Returns the button with the picture of a competition or a topic. `id` is for the picture, which `loadPicturesInView` has to load. */
export const makeTileHtml = ({ competitionImage, competitionName }: Competition, id: string): SafeHtml =>
  safe`<button type="button" class="event">${makePictureHtml(id, competitionImage, competitionName || say("Sự kiện", "Event"))}</button>`;

export const showCompetitionNotFound = (): void => popUp(say("Không tìm thấy sự kiện", "This event wasn't found"));
