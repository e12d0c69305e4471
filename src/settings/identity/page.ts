import { startVisit } from "../../backend/visit.ts";
import { joinHtml, safe } from "../../core/markup.ts";
import { type Service, setServiceOnScreen } from "../../core/service.ts";
import { format, isObject } from "../../core/values.ts";
import { find, showIf } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { updateUser, user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import { verificationLevelOf, waysToVerify } from "./level.ts";

const LEVEL_PAGE = "daXacThucTKPage";
const WAYS_PAGE = "xacThucTaiKhoanPage";

/** Opens the page with the ways to verify the customer's identity, or the level reached if none is left. `service` is for the help icon. */
export function openVerification(service?: Service): void {
  const visit = startVisit(LEVEL_PAGE);
  setServiceOnScreen(service);
  const customerNo = user().custNo;
  loadView("view/setting-ewallet/authen-account", () =>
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
  const ways = waysToVerify(user().customer);
  if (ways) {
    for (const button of find(`#${WAYS_PAGE} [data-way]`)) button.hidden = !ways.some((shown) => shown === button.dataset.way);
    return changePage(WAYS_PAGE);
  }
  const { stars, text, canImprove } = verificationLevelOf(user().customer);
  const row = [1, 2, 3, 4, 5].map((star) => safe`<span class="i ${star <= stars ? "i-star-lit" : "i-star"}"></span>`);
  writeValue(`#${LEVEL_PAGE}_dinhDanh`, joinHtml(...row));
  for (const shown of find(`${LEVEL_PAGE}_dinhDanh`)) shown.ariaLabel = format(say("{0} trên 5 sao", "{0} of 5 stars"), stars);
  writeValue(`#${LEVEL_PAGE}_type`, text());
  showIf(`${LEVEL_PAGE}_tick`, stars > 0);
  showIf(`${LEVEL_PAGE}_xacThucTaiQuay`, canImprove);
  changePage(LEVEL_PAGE);
}
