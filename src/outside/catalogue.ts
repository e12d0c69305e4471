import { log } from "../core/log.ts";
import { isPictureAddress, safe, setHtml } from "../core/markup.ts";
import { lookUp } from "../core/names.ts";
import { type Scope, sessionScope } from "../core/scope.ts";
import { format, isArray, isFunction, type OneOrMany, ownValue, toArray } from "../core/values.ts";
import { askIfNativeInFront, isPhone } from "../native/device.ts";
import { activePage, repeatShowEvent } from "../platform/documentPages.ts";
import { callNative } from "../platform/host.ts";
import { find } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { addToHistoryAgain } from "../screen/pages/history.ts";
import { loadView } from "../screen/pages/loader.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { findText, say } from "../texts/texts.ts";
import { ZelvoService } from "./bank/adapters.ts";

// The page's own catalogue of services. Customers see it only in a browser: on a phone, native's home screen shows the services.

/** A category of services, or one service. */
export interface CatalogueItem {
  categoryId: number | string;
  /** 1 for the top level. */
  parentId: number | string;
  categoryCode?: string;
  categoryName?: string;
  categoryShortName?: string;
  icon?: string;
  /** "UIPay_Grid" for a category, else the screen that serves it. */
  uiType?: string;
  orderNo?: number | string;
  helpType?: number | string;
  keyboardType?: number | string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListProduct: { request: object; answer: { categories: OneOrMany<CatalogueItem> } };
  }
}

const VIEW = "view/outside/catalogue";
const GRID = "UIPay_Grid";

type Done = () => void;

/** Loads the catalogue of services and runs `done`. On a phone, `done` doesn't run if native has no services. */
function init(done?: Done): void {
  if (!isPhone()) {
    if (isFunction(done)) retriesServiceCategories(done);
    return;
  }
  const end = startWaiting();
  const onProducts = (products: unknown) => {
    end();
    if (!isArray(products) || products.length === 0) return;
    storeItems(products as CatalogueItem[]);
    done?.();
  };
  callNative("AppPlugin", "getProducts", [], onProducts, end);
}

/** Loads the catalogue from the bank and runs `done`, which opens it by default. */
function retriesServiceCategories(done: Done = loadAllServices): void {
  const storeAndGoOn = ({ categories }: { categories: OneOrMany<CatalogueItem> }) => {
    storeItems(toArray(categories));
    done();
  };
  ZelvoService.queryFunction("getListProduct", {}, { done: storeAndGoOn, ended: startWaiting() });
}

/** The items of the catalogue, and the session in which they were loaded. The bank may offer others to another customer. */
let catalogue: { items: CatalogueItem[]; session: Scope } | undefined;

function storeItems(items: CatalogueItem[]): void {
  catalogue = { items, session: sessionScope() };
}

const items = () => (catalogue && !catalogue.session.isOver() ? catalogue.items : []);

/** Returns the loaded category or service with this id, or an empty record. Ids may be numbers or texts. */
const getObjectByCateId = (id: number | string): Partial<CatalogueItem> =>
  items().find((item) => String(item.categoryId) === String(id)) ?? {};

/** Returns the loaded category or service with this code, or an empty record. */
const getObjectByCateCode = (code: string): Partial<CatalogueItem> => items().find((item) => item.categoryCode === code) ?? {};

/** Returns the loaded items in a category. */
const getChildObject = (id: number | string): CatalogueItem[] => items().filter((item) => String(item.parentId) === String(id));

/** Opens the top level of the catalogue, which has to be loaded already. */
function loadAllServices(): void {
  loadView(VIEW, () => {
    showTiles(
      "#allServicePage_main",
      getChildObject(1).sort((a, b) => Number(a.orderNo) - Number(b.orderNo)),
    );
    changePage("allServicePage");
  });
}

/** Opens a category or the screen of a service. With `isBack`, going from one category to another adds no step for the back key. */
function displayByCate(id?: number | string, isBack?: boolean): void {
  if (!id) return;
  init(() => {
    const item = getObjectByCateId(id);
    if (item.uiType === GRID) loadView(VIEW, () => openCategory(id, item, isBack));
    else openService(item);
  });
}

function openCategory(id: number | string, item: Partial<CatalogueItem>, isBack?: boolean): void {
  showTiles("#UIPay_Grid_list", getChildObject(id));
  setTitle(`#${GRID}`, titleOf(item));
  askIfNativeInFront((nativeInFront) => {
    if (nativeInFront || activePage()?.id !== GRID) return changePage(GRID);
    if (!isBack) addToHistoryAgain(GRID);
    repeatShowEvent();
  });
}

function showTiles(list: string, items: CatalogueItem[]): void {
  const complete = items.filter((item) => {
    if (!item.icon || !item.categoryName) log("No icon or no name: ", item.categoryId);
    return item.icon && item.categoryName;
  });
  const tiles = complete.map(({ categoryId, categoryName, icon = "" }) => {
    const tile = document.createElement("button");
    tile.type = "button";
    const picture = isPictureAddress(icon) && safe`<img src="${icon}" width="28" height="28" alt="">`;
    setHtml(tile, safe`<span class="tile">${picture}</span>${categoryName}`);
    bindClick(tile, () => displayByCate(categoryId));
    return tile;
  });
  for (const place of find(list)) place.replaceChildren(...tiles);
}

const titleOf = (item: Partial<CatalogueItem>): string =>
  item.categoryShortName || String(findText("bill.bill_payment", item.categoryName ?? ""));

/** The published function that opens each service, and its arguments. If no module has published it, the service counts as unknown. */
const SERVICES: Record<string, [path: string, args?: (item: Partial<CatalogueItem>) => unknown[]] | undefined> = {
  UIPayElectricity: [
    "UIPayElectricDetail.openQueryForm",
    (item) => [item.categoryCode, titleOf(item), wholeNumber(item.helpType), wholeNumber(item.keyboardType)],
  ],
  UITrustPayment: ["transactionBook.start"],
  UIAutoPayment: ["transactionBook.start"],
  UILuckyMoney: ["Gift.start", (item) => [item.categoryCode]],
  UIPaymentPlan: ["PlanPayment.start"],
};

function openService(item: Partial<CatalogueItem>): void {
  const [path = "", args] = ownValue(SERVICES, item.uiType) ?? [];
  const open = lookUp(path);
  if (open) open(...(args?.(item) ?? []));
  else popUp(format(say("Chức năng {0} chưa được khai báo", "The function {0} isn't available yet"), item.uiType));
}

const wholeNumber = (value: unknown): number => Number.parseInt(String(value), 10) || 0;

const CARD_SCREENS: Record<string, string | undefined> = {
  UIOtherCard: "linkCoreCard.start",
  UILinkCardAcc: "linkCoreAccount.start",
};

/** Opens the screen for linking a card ("UIOtherCard") or an account ("UILinkCardAcc"), if another module publishes it. */
function displayByUIType(uiType: string): void {
  const open = lookUp(ownValue(CARD_SCREENS, uiType) ?? "");
  if (open) open();
  else log("displayByUIType: ", uiType);
}

export const UiType = {
  init,
  retriesServiceCategories,
  getObjectByCateId,
  getObjectByCateCode,
  getChildObject,
  loadAllServices,
  displayByCate,
  displayByUIType,
};
