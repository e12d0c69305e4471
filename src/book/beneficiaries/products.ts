import { fetchCachedList } from "../../backend/cachedList.ts";
import type { Book } from "../book.ts";
import type { TransferProduct } from "../functions.ts";

/** Gets the kinds of transfer from the phone's cache, or from the bank if they aren't stored or it wants them reloaded. */
export function fetchTransferProducts(book: Book, done: (products: TransferProduct[]) => void): void {
  if (book.products) return done(book.products);
  fetchCachedList(
    book.visit,
    {
      key: { parCode: "AUTO_PAYMENT", parName: "get_product" },
      fn: "getProduct",
      request: { header: { sourceType: "" }, type: "CT" },
      items: ({ listproduct }) => listproduct,
      code: "productCode",
    },
    (products: TransferProduct[]) => {
      book.products = products;
      done(products);
    },
  );
}
