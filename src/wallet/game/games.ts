import { startVisit } from "../../backend/visit.ts";
import { isPictureAddress, joinHtml, safe } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import { find } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import type { Game } from "./functions.ts";
import { purchaseKind } from "./kinds.ts";
import { openGamePurchasePage } from "./purchase.ts";

const VIEW = "view/game/game-top-up";
const PAGE = "naptaikhoanGamePage";

/** Opens the list of games, also for signed-out customers. The category of `service` decides between top-ups and card codes. */
export function openGameList(service: Service): void {
  const categoryCode = service.categoryCode || service.code || "";
  const visit = startVisit(PAGE);
  const { productType } = purchaseKind(categoryCode);
  loadView(VIEW, () =>
    visit.ask(
      "getListDenominations",
      { header: { categoryCode }, productType },
      { done: ({ listDenominations }) => openGamesPage(categoryCode, toArray(listDenominations)) },
    ),
  );
}

function openGamesPage(categoryCode: string, games: Game[]): void {
  if (games.length === 0) {
    return popUp(
      say("Hiện chưa có game nào. Quý khách vui lòng thử lại sau.", "There are no games now. Please try again later."),
    );
  }
  const tiles = games.map(
    ({ name, imageUrl = "", discountRate }) =>
      safe`<button type="button">${isPictureAddress(imageUrl) && safe`<img src="${imageUrl}" alt="">`}<span>${name}</span>${
        discountRate && safe`<span class="tag">${discountRate}</span>`
      }</button>`,
  );
  const [box] = find(`${PAGE}_games`);
  writeValue(box, joinHtml(...tiles));
  const buttons = find(box?.children);
  bindClick(buttons, (button) => {
    const game = games[buttons.indexOf(button)];
    if (game) openGamePurchase(categoryCode, game);
  });
  setTitle(PAGE, purchaseKind(categoryCode).title());
  changePage(PAGE);
}

/** Opens the page for buying a top-up or card codes for a game. A signed-out customer is asked to sign in first. */
export const openGamePurchase = signedIn((categoryCode: string, game: Game) =>
  loadView(VIEW, () => openGamePurchasePage(categoryCode, game)),
);
