import { fetchCachedList } from "../../backend/cachedList.ts";
import type { Book } from "../book.ts";
import type { TransferProduct } from "../functions.ts";

/**
 * Gets the kinds of transfer that the bank offers, such as to another bank's account. Asks the bank only if neither `book` nor native has a
 * usable copy. If the request fails, the customer is told, and `done` doesn't run.
 */
export function fetchTransferProducts(book: Book, done: (products: TransferProduct[]) => void): void {
  if (book.products) return done(book.products);
  fetchCachedList(
    book.visit,
    {
      key: { parCode: "AUTO_PAYMENT", parName: "get_product" },
      fn: "getProduct",
      request: { header: { sourceType: "" }, type: "CT" },
      readItems: ({ listproduct }) => listproduct,
      requiredField: "productCode",
    },
    (products: TransferProduct[]) => {
      book.products = products;
      done(products);
    },
  );
}
