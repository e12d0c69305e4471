import type { Visit } from "../../../backend/visit.ts";
import { formatDatePicker, readDay } from "../../../core/dates.ts";
import { join, safe } from "../../../core/markup.ts";
import { toArrayObject } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import { findIn, showIf } from "../../../screen/elements.ts";
import { amountOrBlank } from "../../../screen/facts.ts";
import { clearElement, readFieldForBank, setValueElement } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { emptyRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText } from "../../../texts/texts.ts";
import { dayPassedText, isPastDay } from "../../pastDay.ts";
import { noDepositChosenText } from "./depositPicker.ts";
import { heldAtFirst, heldDeposits, type OpeningHeader, type Suggestion } from "./functions.ts";

const PAGE = "tuvanmokhoanvay";
/** The number of suggestions that are shown before the customer asks for more. */
const SHOWN_AT_FIRST = 3;
/** The number of characters after which a suggestion's name is cut off. */
const LONGEST_NAME = 39;

/** What all requests for opening an overdraft need: the visit, the header and the service's title. */
export interface OverdraftOpening {
  visit: Visit;
  header: OpeningHeader;
  title: string;
}

/**
 * Opens the page on which the customer enters a limit and a date and the bank suggests deposits to secure it. `onChosen` runs with the
 * deposits of the suggestion that they pick.
 */
export function openOverdraftAdvice(opening: OverdraftOpening, list: DepositList, onChosen: (deposits: Deposit[]) => void): void {
  const days = toArrayObject(list.coreAccounts)
    .map(({ endDate }) => readDay(endDate))
    .filter((day) => !Number.isNaN(Number(day)));
  const last = days.sort((one, other) => Number(other) - Number(one))[0];
  clearElement(`#${PAGE}_txtSoTien`);
  setValueElement(`#${PAGE}_ngaytrano`, last && formatDatePicker(last));
  showSuggestionPart(false);
  changePage(PAGE);
  bindClick(`#${PAGE}_calculate`, () => askSuggestions(opening, list, onChosen));
}

/** Asks the bank which deposits can secure the entered limit, and shows the first suggestions with a button for the rest. */
function askSuggestions(
  { visit, header, title }: OverdraftOpening,
  list: DepositList,
  onChosen: (deposits: Deposit[]) => void,
): void {
  const amount = readFieldForBank(`#${PAGE}_txtSoTien`);
  const date = readFieldForBank(`#${PAGE}_ngaytrano`);
  showSuggestionPart(false);
  if (!amount) return popUp(getText("b.ovd.pop.amountNull"));
  if (!date) return popUp(getText("b.ovd.pop.selectDatePay"));
  if (isPastDay(date)) return popUp(dayPassedText());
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
        showSuggestions(all.slice(0, SHOWN_AT_FIRST), onChosen);
        showSuggestionPart(true);
        const more = findIn(PAGE, `#${PAGE}_viewmore`);
        for (const button of more) button.hidden = all.length < SHOWN_AT_FIRST;
        bindClick(more, (button) => {
          button.hidden = true;
          showSuggestions(all, onChosen);
        });
      },
    },
  );
}

function showSuggestions(suggestions: Suggestion[], onChosen: (deposits: Deposit[]) => void): void {
  const list = `#${PAGE}_listSaving`;
  setValueElement(list, suggestions.length > 0 ? join(...suggestions.map(suggestionRow)) : emptyRow());
  const buttons = findIn(list, "input") as HTMLInputElement[];
  bindClick(`#${PAGE}_tiepTuc`, () => {
    const deposits = toArrayObject(suggestions[buttons.findIndex(({ checked }) => checked)]?.savings);
    if (deposits.length > 0) onChosen(deposits);
    else popUp(noDepositChosenText());
  });
}

const suggestionRow = ({ savingsString, ovdLimit, rate, endDate }: Suggestion) =>
  safe`<li><label><input type="radio" name="tkttv"><span>${shortened(savingsString)}<span class="hint">${endDate}${rate && ` · ${rate}${getText("b.year")}`}</span></span>
    <b>${amountOrBlank(ovdLimit)}</b></label></li>`;

/** Cuts off a suggestion's name, which lists all its deposits, so that it fits into the row. */
const shortened = (names = "") => (names.length > LONGEST_NAME ? `${names.slice(0, LONGEST_NAME)}...` : names);

/** Shows or hides the suggestions and the buttons below them. */
function showSuggestionPart(isThere: boolean): void {
  showIf(findIn(PAGE, ".suggested"), isThere);
}
