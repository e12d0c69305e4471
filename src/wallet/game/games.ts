import { startVisit } from "../../backend/visit.ts";
import { isPicture, join, safe } from "../../core/markup.ts";
import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { find } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import type { Game } from "./functions.ts";
import { kindOf } from "./kinds.ts";
import { openPurchase } from "./purchase.ts";

const VIEW = "view/game/game-top-up";
const PAGE = "naptaikhoanGamePage";

/** Shows the games, also to whoever isn't signed in. One category tops up their accounts, any other sells their cards. */
export function openGames(entry: RouteEntry): void {
  const categoryCode = entry.categoryCode || entry.code || "";
  const visit = startVisit(PAGE);
  const { productType } = kindOf(categoryCode);
  loadPage(VIEW, () =>
    visit.ask(
      "getListDenominations",
      { header: { categoryCode }, productType },
      { done: ({ listDenominations }) => showGames(categoryCode, toArrayObject(listDenominations)) },
    ),
  );
}

function showGames(categoryCode: string, games: Game[]): void {
  if (games.length === 0) {
    return popUp(
      say("Hiện chưa có game nào. Quý khách vui lòng thử lại sau.", "There are no games now. Please try again later."),
    );
  }
  const tiles = games.map(
    ({ name, imageUrl = "", discountRate }) =>
      safe`<button type="button">${isPicture(imageUrl) && safe`<img src="${imageUrl}" alt="">`}<span>${name}</span>${
        discountRate && safe`<span class="tag">${discountRate}</span>`
      }</button>`,
  );
  const [box] = find(`${PAGE}_games`);
  setValueElement(box, join(...tiles));
  const buttons = find(box?.children);
  bindClick(buttons, (button) => {
    const game = games[buttons.indexOf(button)];
    if (game) loadGamePurchase(categoryCode, game);
  });
  setTitle(PAGE, kindOf(categoryCode).title());
  changePage(PAGE);
}

/** The customer has chosen a game: from here on they must be signed in. */
export const loadGamePurchase = signedIn((categoryCode: string, game: Game) =>
  loadPage(VIEW, () => openPurchase(categoryCode, game)),
);
