import { startVisit } from "../../backend/visit.ts";
import { join, safe } from "../../core/markup.ts";
import { type RouteEntry, showService } from "../../core/service.ts";
import { format, isObject } from "../../core/values.ts";
import { find, showIf } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { updateUser, user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import { levelOf, waysFor } from "./level.ts";

const LEVEL = "daXacThucTKPage";
const WAYS = "xacThucTaiKhoanPage";

/** Shows how well the bank knows the customer, or how it can get to know them better. */
export function openIdentity(entry?: RouteEntry): void {
  const visit = startVisit(LEVEL);
  showService(entry);
  const customerNo = user().custNo;
  loadPage("view/setting-ewallet/authen-account", () =>
    visit.ask(
      "getCustomer",
      { header: { categoryCode: "", customerNo }, customerNo },
      {
        done({ customer }) {
          if (isObject(customer)) updateUser({ customer });
          showCustomer();
        },
      },
    ),
  );
}

function showCustomer(): void {
  const ways = waysFor(user().customer);
  if (ways) {
    for (const way of find(`#${WAYS} [data-way]`)) way.hidden = !ways.some((open) => open === way.dataset.way);
    return changePage(WAYS);
  }
  const { stars, text, improves } = levelOf(user().customer);
  const row = [1, 2, 3, 4, 5].map((star) => safe`<span class="i ${star <= stars ? "i-star-lit" : "i-star"}"></span>`);
  setValueElement(`#${LEVEL}_dinhDanh`, join(...row));
  for (const shown of find(`${LEVEL}_dinhDanh`)) shown.ariaLabel = format(say("{0} trên 5 sao", "{0} of 5 stars"), stars);
  setValueElement(`#${LEVEL}_type`, text());
  showIf(`${LEVEL}_tick`, stars > 0);
  showIf(`${LEVEL}_xacThucTaiQuay`, improves);
  changePage(LEVEL);
}
