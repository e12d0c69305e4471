import { groupThousands } from "../../platform/widgets/money.ts";
import { find } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { openPicker } from "../../screen/layers/pickers.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { endNavigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { findText, getText } from "../../texts/texts.ts";

const PAGE = "registerLoanPage";

/** Opens a form on which the customer prepares a call to the bank about a loan. It can't be sent, but has a button to call. */
export function openLoanRegistration(): void {
  endNavigationScope();
  loadView("view/bank-service/register-loan", () => {
    const { customerName, uniqueValue, email } = user().customer;
    for (const [cell, value] of Object.entries({ name: customerName, cmt: uniqueValue, phone: user().userName, email })) {
      writeValue(`#${PAGE}_${cell}`, value);
    }
    for (const [field, items] of Object.entries(CHOICES)) {
      const id = `#${PAGE}_${field}`;
      bindClick(find(id)[0]?.closest("button"), () => openPicker(id, items(), () => {}, find(id)[0]?.getAttribute("value")));
    }
    changePage(PAGE);
  });
}

interface Item {
  label_item: string;
  value: string;
}

/** Returns a function that makes a list of the texts `key`1, `key`2 and so on, up to `count`. */
const numberedTexts = (key: string, count: number) => (): Item[] =>
  Array.from({ length: count }, (_, i) => ({ label_item: String(findText(`${key}${i + 1}`, "")), value: String(i + 1) }));

const amounts = ["10000000", "20000000", "50000000", "100000000", "200000000"];
const months = ["12", "14", "16", "18", "20"];
const products = ["1", "2", "3", "4", "5"];

/** The items to choose from, by the field that shows the chosen one. */
const CHOICES: Record<string, () => Item[]> = {
  productLoan: () => products.map((value) => ({ label_item: `${getText("register.product")} ${value}`, value })),
  amountLoan: () => amounts.map((value) => ({ label_item: `${groupThousands(value)} ${getText("register.vnd")}`, value })),
  timeLoan: () => months.map((value) => ({ label_item: `${value} ${getText("register.mounth")}`, value })),
  sourceTranfer: numberedTexts("register.sourceTranfer", 5),
  Collateral: numberedTexts("register.collateral", 5),
  PGD: numberedTexts("register.cn", 8),
};
