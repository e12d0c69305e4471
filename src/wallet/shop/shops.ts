import { TransactionService } from "../../backend/adapter.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { parseQuery } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { restartHistoryAtHome } from "../../screen/pages/history.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import { openShopConfirmation } from "./payment.ts";
import { closeShopWindow, openShopWindow } from "./shopWindow.ts";

const PAGE = "merchantPage";
const VIEW = "pages/merchant/index";

/** Opens the list of web shops that take payments from the wallet. */
export function openShops(): void {
  closeShopWindow();
  startVisit(PAGE);
  loadView(VIEW, openList);
}

function openList(): void {
  restartHistoryAtHome();
  changePage(PAGE);
}

/** Opens a web shop's site. An order there opens its confirmation. A signed-out customer is asked to sign in first. */
export const openShopSite = signedIn((shopId: string): void => {
  // Native may leave the id out
  if (!shopId) return popUp(say("Không tìm thấy thông tin đại lý", "There is no such shop"));
  closeShopWindow();
  const visit = startVisit(PAGE, TransactionService.queryFunction);
  loadView(VIEW, () =>
    visit.ask("getMerchantSiteUrl", { merchantId: shopId }, { done: ({ merchantSiteUrl }) => goToSite(visit, merchantSiteUrl) }),
  );
});

function goToSite(visit: Visit, address?: string): void {
  if (!address) return popUp(say("Không tìm thấy đường dẫn đại lý", "The shop's site can't be found"));
  let order: OrderParameters | undefined;
  // A customer who is opening another service isn't led back to the shops
  const backToShops = visit.unlessLeft(openList);
  const isOpened = openShopWindow(address, true, {
    closesAt(nextAddress) {
      order = readOrderParameters(nextAddress);
      return order !== undefined;
    },
    onClosed() {
      if (order) verifyAndConfirm(visit, order);
      else backToShops();
    },
  });
  if (!isOpened) popUp(say("Đường dẫn của đại lý không hợp lệ", "The shop's address isn't valid"));
}

type OrderParameters = Record<string, string | undefined>;

/** Returns the order in an address, or undefined. Any address may bring one, as the bank verifies it and the customer confirms it. */
function readOrderParameters(address: string): OrderParameters | undefined {
  if (!address.includes("?merchant_site")) return undefined;
  try {
    return parseQuery(decodeURI(address.split("?")[1] ?? ""));
  } catch {
    return undefined;
  }
}

/** Asks the bank to verify a shop's order, and opens its confirmation. */
function verifyAndConfirm(visit: Visit, { data, key, merchant_site: merchantSiteId }: OrderParameters): void {
  if (!data || !key || !merchantSiteId) {
    return popUp(say("Thông tin từ đại lý không đầy đủ", "The shop hasn't said enough about the order"));
  }
  visit.ask("verifyEPayment", { data, key, merchantSiteId }, { done: (order) => openShopConfirmation(visit, order, openList) });
}
