import { closeKeyBoard } from "../../native/keyboard.ts";
import { money } from "../../platform/widgets/money.ts";
import { find, showIf, showPicture } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openLayer } from "../../screen/layers/layers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import type { ChosenCard } from "./card.ts";

const LAYER = "giftChooseImagePage_layer";

/** Shows the gift as its recipients will see it, until the next tap. Without card and wish, the customer is told to choose a card. */
export function openGiftPreview({ image, imageName, wish, amount }: ChosenCard): void {
  closeKeyBoard();
  const words = wish.trim();
  if (!image && !words) return popUp(say("Quý khách vui lòng chọn thiệp chúc mừng", "Please choose a card"));
  showPicture(`${LAYER}Image`, image, imageName);
  setValueElement(`#${LAYER}Name`, user().customer.customerName);
  setValueElement(`#${LAYER}Phone`, user().name);
  setValueElement(`#${LAYER}Amount`, money(amount));
  setValueElement(`#${LAYER}Wish`, words);
  showIf(`${LAYER}WishBlock`, words);
  for (const layer of find(LAYER)) bindClick(layer, openLayer(layer, { first: layer }));
}
