import { join, safe } from "../../core/markup.ts";
import { find } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { backPage } from "../../screen/pages/back.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Gift, showGiftPage } from "./gift.ts";

const PAGE = "giftListMessagePage";

/** Lists ready-made wishes. The one that is tapped is taken whole, and the customer is back at the card. */
export function openWishes(gift: Gift, typeName: string, wishes: string[], taken: (wish: string) => void): void {
  setValueElement(`#${PAGE}_title`, titleOf(typeName));
  const rows = wishes.map((wish) => safe`<li><button type="button"><span>${wish}</span></button></li>`);
  setValueElement(`#${PAGE}_list`, join(...rows));
  const buttons = find(`#${PAGE}_list button`);
  bindClick(buttons, (button) => {
    const wish = wishes[buttons.indexOf(button)];
    if (wish) taken(wish);
    backPage();
  });
  showGiftPage(gift, PAGE);
}

/** "Tặng quà 8/3" gives "Lời chúc 8/3", "Lì xì Tết" gives "Lời chúc lì xì tết". */
export function titleOf(typeName: string): string {
  const [name, gift, wishes] = [typeName.toLowerCase(), getText("gift.giveAGift"), getText("gift.messGift")];
  const vietnamese = name.includes(gift) ? name.replace(gift, () => wishes) : `${wishes} ${name}`;
  return say(vietnamese, `Wishes: ${typeName}`);
}
