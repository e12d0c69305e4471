import type { Visit } from "../../../backend/visit.ts";
import { formatDatePicker, readDay } from "../../../core/dates.ts";
import { join, safe } from "../../../core/markup.ts";
import { toArrayObject } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import { findIn, showIf } from "../../../screen/elements.ts";
import { amountIn } from "../../../screen/facts.ts";
import { clearElement, setValueElement, textOn } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { emptyRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText } from "../../../texts/texts.ts";
import { dayHasPassed, hasPassed } from "../../dueDay.ts";
import { chooseOne } from "./depositPicker.ts";
import { heldAtFirst, heldDeposits, type OpeningHeader, type Suggestion } from "./functions.ts";

const PAGE = "tuvanmokhoanvay";
/** So many suggestions are shown at first. */
const FIRST = 3;
/** And so much of the name of each. */
const LONGEST = 39;

/** One visit of the service that opens an overdraft. */
export interface Opening {
  visit: Visit;
  header: OpeningHeader;
  title: string;
}

/** Has the bank say on which deposits it would open an overdraft of some limit. */
export function openAdvice(opening: Opening, list: DepositList, chosen: (deposits: Deposit[]) => void): void {
  const days = toArrayObject(list.coreAccounts)
    .map(({ endDate }) => readDay(endDate))
    .filter((day) => !Number.isNaN(Number(day)));
  const last = days.sort((one, other) => Number(other) - Number(one))[0];
  clearElement(`#${PAGE}_txtSoTien`);
  setValueElement(`#${PAGE}_ngaytrano`, last && formatDatePicker(last));
  showAdvised(false);
  changePage(PAGE);
  bindClick(`#${PAGE}_calculate`, () => askSuggestions(opening, list, chosen));
}

function askSuggestions({ visit, header, title }: Opening, list: DepositList, chosen: (deposits: Deposit[]) => void): void {
  const amount = textOn(`#${PAGE}_txtSoTien`);
  const date = textOn(`#${PAGE}_ngaytrano`);
  showAdvised(false);
  if (!amount) return popUp(getText("b.ovd.pop.amountNull"));
  if (!date) return popUp(getText("b.ovd.pop.selectDatePay"));
  if (hasPassed(date)) return popUp(dayHasPassed());
  const { categoryCode, productCode } = header;
  visit.ask(
    "ovdSuggestion1",
    {
      ...{ header, categoryCode, productCode, requestType: "2", ...heldAtFirst(title), ...heldDeposits(list) },
      ...{ expectAmount: amount, amountTuVan: amount, expectEndDate: date, ngayhethanTuvan: date },
    },
    {
      done({ suggestions }) {
        const all = toArrayObject(suggestions);
        showSuggestions(all.slice(0, FIRST), chosen);
        showAdvised(true);
        const more = findIn(PAGE, `#${PAGE}_viewmore`);
        for (const button of more) button.hidden = all.length < FIRST;
        bindClick(more, (button) => {
          button.hidden = true;
          showSuggestions(all, chosen);
        });
      },
    },
  );
}

function showSuggestions(suggestions: Suggestion[], chosen: (deposits: Deposit[]) => void): void {
  const list = `#${PAGE}_listSaving`;
  setValueElement(list, suggestions.length > 0 ? join(...suggestions.map(suggestionRow)) : emptyRow());
  const buttons = findIn(list, "input") as HTMLInputElement[];
  bindClick(`#${PAGE}_tiepTuc`, () => {
    const deposits = toArrayObject(suggestions[buttons.findIndex(({ checked }) => checked)]?.savings);
    if (deposits.length > 0) chosen(deposits);
    else popUp(chooseOne());
  });
}

const suggestionRow = ({ savingsString, ovdLimit, rate, endDate }: Suggestion) =>
  safe`<li><label><input type="radio" name="tkttv"><span>${shortened(savingsString)}<span class="hint">${endDate}${rate && ` · ${rate}${getText("b.year")}`}</span></span>
    <b>${amountIn(ovdLimit)}</b></label></li>`;

/** One that names many deposits would be longer than the rest of its row. */
const shortened = (names = "") => (names.length > LONGEST ? `${names.slice(0, LONGEST)}...` : names);

/** The suggestions and the buttons below them. */
function showAdvised(isThere: boolean): void {
  showIf(findIn(PAGE, ".suggested"), isThere);
}
