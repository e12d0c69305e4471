import { join, safe } from "../../core/markup.ts";
import { find } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { backPage } from "../../screen/pages/back.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { type GiftVisit, openGiftPage } from "./gift.ts";

const PAGE = "giftListMessagePage";

/** Opens a list of ready-made wishes. A tap on one runs `onChosen` and leads back to the card. */
export function openWishesPage(gift: GiftVisit, typeName: string, wishes: string[], onChosen: (wish: string) => void): void {
  setValueElement(`#${PAGE}_title`, wishesTitle(typeName));
  const rows = wishes.map((wish) => safe`<li><button type="button"><span>${wish}</span></button></li>`);
  setValueElement(`#${PAGE}_list`, join(...rows));
  const buttons = find(`#${PAGE}_list button`);
  bindClick(buttons, (button) => {
    const wish = wishes[buttons.indexOf(button)];
    if (wish) onChosen(wish);
    backPage();
  });
  openGiftPage(gift, PAGE);
}

/** Makes the title for the wishes of a type of gift: "Tặng quà 8/3" gives "Lời chúc 8/3", "Lì xì Tết" gives "Lời chúc lì xì tết". */
export function wishesTitle(typeName: string): string {
  const [name, gift, wishes] = [typeName.toLowerCase(), getText("gift.giveAGift"), getText("gift.messGift")];
  const vietnamese = name.includes(gift) ? name.replace(gift, () => wishes) : `${wishes} ${name}`;
  return say(vietnamese, `Wishes: ${typeName}`);
}
