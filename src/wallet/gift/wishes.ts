import { joinHtml, safe } from "../../core/markup.ts";
import { find } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { goBack } from "../../screen/pages/back.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { type GiftFlow, openGiftPage } from "./gift.ts";

const PAGE = "giftListMessagePage";

/** Opens a page with `wishes` for a type of gift, whose name is in the title. A tap on a wish runs `onPick` and closes the page. */
export function openWishesPage(flow: GiftFlow, giftTypeName: string, wishes: string[], onPick: (wish: string) => void): void {
  writeValue(`#${PAGE}_title`, wishesTitle(giftTypeName));
  const rows = wishes.map((wish) => safe`<li><button type="button"><span>${wish}</span></button></li>`);
  writeValue(`#${PAGE}_list`, joinHtml(...rows));
  const buttons = find(`#${PAGE}_list button`);
  bindClick(buttons, (button) => {
    const wish = wishes[buttons.indexOf(button)];
    if (wish) onPick(wish);
    goBack();
  });
  openGiftPage(flow, PAGE);
}

/** Returns the title of the page with wishes for a type of gift, such as "Wishes: New Year" or, in Vietnamese, "Lời chúc 8/3". */
export function wishesTitle(giftTypeName: string): string {
  const [name, gift, wishes] = [giftTypeName.toLowerCase(), getText("gift.giveAGift"), getText("gift.messGift")];
  const vietnamese = name.includes(gift) ? name.replace(gift, () => wishes) : `${wishes} ${name}`;
  return say(vietnamese, `Wishes: ${giftTypeName}`);
}
