/*
 * Loads the catalogue both ways, from the bank's answer and from native's product list, and checks
 * the tiles, the message for an unknown service and the end of the session. Views load
 * asynchronously, so the tests wait for tiles.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { forgetUser } from "../session/user.ts";
import { UiType } from "./catalogue.ts";

/**
 * Parent ids mix text and number, which must match alike. Orders 10 and 9 show numeric sorting,
 * since as text "10" would come first.
 */
const PRODUCTS = [
  { categoryId: 5, parentId: "1", categoryName: "Hóa đơn", icon: "ic/bolt.svg", uiType: "UIPay_Grid", orderNo: 10 },
  { categoryId: 6, parentId: 1, categoryName: "Thẻ", icon: "ic/card.svg", uiType: "X", orderNo: 9 },
  { categoryId: 8, parentId: 1, categoryName: "Không có hình", uiType: "X", orderNo: 1 },
  { categoryId: 7, parentId: 5, categoryName: "<b>Nước</b>", icon: "ic/drop.svg", uiType: "UIPay_Grid" },
];

const tiles = (list: string) => Array.from(document.querySelectorAll(`#${list} button`), (tile) => tile.textContent);

beforeAll(() => {
  // Views are loaded from the folder of the page that runs the test
  document.head.append(Object.assign(document.createElement("base"), { href: "/" }));
});

test("the bank's products are shown as tiles in their order", async () => {
  const native = fakeNative();
  UiType.retriesServiceCategories();
  native.answer("request", { return: { resultCode: "0", categories: PRODUCTS } });
  await vi.waitFor(() => expect(tiles("allServicePage_main")).toEqual(["Thẻ", "Hóa đơn"]));
});

test("a category opens its services, and for an unknown service the customer is told", async () => {
  const native = fakeNative();
  const open = (id: number | string, isBack?: boolean) => {
    // Each call loads the products anew, so native has to answer every time.
    UiType.displayByCate(id, isBack);
    native.answer("getProducts", PRODUCTS);
  };
  open("5");
  // The markup in the name appears as plain text.
  await vi.waitFor(() => expect(tiles("UIPay_Grid_list")).toEqual(["<b>Nước</b>"]));
  open(7);
  open(5, true);
  open(6);
  expect(native.lastArgs("show")).toContain("Chức năng X chưa được khai báo");

  // The next customer may get other products
  expect(UiType.getObjectByCateId(5).categoryName).toBe("Hóa đơn");
  // Ending the session makes the stored items count as none.
  forgetUser();
  expect(UiType.getObjectByCateId(5)).toEqual({});
});
