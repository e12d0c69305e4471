import { isArray, isObject, toArrayObject, tryParseJSON } from "../core/values.ts";
import { getMobileConfig, setMobileConfig } from "../native/plugins.ts";
import { wait } from "../screen/pages/place.ts";
import { language } from "../texts/texts.ts";
import type { Book } from "./book.ts";
import type { TransferProduct } from "./functions.ts";

/** Where native keeps the list between visits, and whether it is to be fetched again. */
const KEPT = { parCode: "AUTO_PAYMENT", parName: "get_product" };
const RELOAD = { parCode: "RELOAD_DATA", parName: "autoPayment" };

/** Gives the kinds of transfer. They hardly ever change: the bank says when. */
export function askProducts(book: Book, done: (products: TransferProduct[]) => void): void {
  const { visit } = book;
  const keep = (products: TransferProduct[]) => {
    book.products = products;
    done(products);
  };
  if (book.products) return done(book.products);
  // What native has kept is Vietnamese
  if (language() === "en") return fetchProducts(book, keep);
  const end = wait();
  getMobileConfig(
    KEPT,
    visit.here((kept) =>
      getMobileConfig(
        RELOAD,
        visit.here((reload) => {
          end();
          const products = readProducts(kept?.parValue);
          if (products && reload?.parValue && reload.parValue !== "Y") keep(products);
          else fetchProducts(book, keep);
        }),
      ),
    ),
  );
}

function fetchProducts({ visit }: Book, done: (products: TransferProduct[]) => void): void {
  visit.ask(
    "getProduct",
    { header: { sourceType: "" }, type: "CT" },
    {
      done({ listproduct }) {
        const products = toArrayObject(listproduct);
        if (language() === "vi") {
          setMobileConfig({ ...KEPT, parValue: JSON.stringify(products) });
          setMobileConfig({ ...RELOAD, parValue: "N" });
        }
        done(products);
      },
    },
  );
}

/** Nothing when what native has kept is no such list. */
function readProducts(kept?: string): TransferProduct[] | undefined {
  const products = tryParseJSON(kept);
  const isList = isArray(products) && products.length > 0 && products.every((one) => isObject(one) && one.productCode);
  return isList ? (products as TransferProduct[]) : undefined;
}
