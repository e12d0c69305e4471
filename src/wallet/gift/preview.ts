import { closeKeyboard } from "../../native/keyboard.ts";
import { formatWithCurrency } from "../../platform/widgets/money.ts";
import { find, showIf, showPicture } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openLayer } from "../../screen/layers/layers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import type { GiftDraft } from "./greetingCard.ts";

const LAYER = "giftChooseImagePage_layer";

/** Shows the gift as its recipients will see it, until the next tap. If it has neither card nor wish, a message asks for a card instead. */
export function openGiftPreview({ image, imageName, wish, amount }: GiftDraft): void {
  closeKeyboard();
  const words = wish.trim();
  if (!image && !words) return popUp(say("Quý khách vui lòng chọn thiệp chúc mừng", "Please choose a card"));
  showPicture(`${LAYER}Image`, image, imageName);
  writeValue(`#${LAYER}Name`, user().customer.customerName);
  writeValue(`#${LAYER}Phone`, user().userName);
  writeValue(`#${LAYER}Amount`, formatWithCurrency(amount));
  writeValue(`#${LAYER}Wish`, words);
  showIf(`${LAYER}WishBlock`, words);
  for (const layer of find(LAYER)) bindClick(layer, openLayer(layer, { firstFocus: layer }));
}
