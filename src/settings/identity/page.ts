import { startVisit } from "../../backend/visit.ts";
import { join, safe } from "../../core/markup.ts";
import { type Service, setServiceOnScreen } from "../../core/service.ts";
import { format, isObject } from "../../core/values.ts";
import { find, showIf } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { updateUser, user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import { verificationLevelOf, verificationWaysFor } from "./level.ts";

const LEVEL_PAGE = "daXacThucTKPage";
const WAYS_PAGE = "xacThucTaiKhoanPage";

/** Opens the page that shows how well the customer's account is verified, or the one with the ways to verify it. */
export function openVerification(service?: Service): void {
  const visit = startVisit(LEVEL_PAGE);
  setServiceOnScreen(service);
  const customerNo = user().custNo;
  loadPage("view/setting-ewallet/authen-account", () =>
    visit.ask(
      "getCustomer",
      { header: { categoryCode: "", customerNo }, customerNo },
      {
        done({ customer }) {
          if (isObject(customer)) updateUser({ customer });
          showVerification();
        },
      },
    ),
  );
}

function showVerification(): void {
  const ways = verificationWaysFor(user().customer);
  if (ways) {
    for (const way of find(`#${WAYS_PAGE} [data-way]`)) way.hidden = !ways.some((open) => open === way.dataset.way);
    return changePage(WAYS_PAGE);
  }
  const { stars, text, improves } = verificationLevelOf(user().customer);
  const row = [1, 2, 3, 4, 5].map((star) => safe`<span class="i ${star <= stars ? "i-star-lit" : "i-star"}"></span>`);
  setValueElement(`#${LEVEL_PAGE}_dinhDanh`, join(...row));
  for (const shown of find(`${LEVEL_PAGE}_dinhDanh`)) shown.ariaLabel = format(say("{0} trên 5 sao", "{0} of 5 stars"), stars);
  setValueElement(`#${LEVEL_PAGE}_type`, text());
  showIf(`${LEVEL_PAGE}_tick`, stars > 0);
  showIf(`${LEVEL_PAGE}_xacThucTaiQuay`, improves);
  changePage(LEVEL_PAGE);
}
