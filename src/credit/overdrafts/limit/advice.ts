import type { Visit } from "../../../backend/visit.ts";
import { formatDay, parseDate } from "../../../core/dates.ts";
import { joinHtml, safe } from "../../../core/markup.ts";
import { toArray } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import { findIn, showIf } from "../../../screen/elements.ts";
import { amountOrBlank } from "../../../screen/facts.ts";
import { clearElement, readFieldForBank, writeValue } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import { emptyRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { getText } from "../../../texts/texts.ts";
import { dayPassedText, isPastDay } from "../../pastDay.ts";
import { noDepositChosenText } from "./depositPicker.ts";
import { makeDepositScreenFields, makeNewOverdraftScreenFields, type OpeningHeader, type Suggestion } from "./functions.ts";

const PAGE = "tuvanmokhoanvay";
/** The number of suggestions that are shown before the customer taps the button for the rest. */
const SHOWN_AT_FIRST = 3;
/** In characters. A longer name of a suggestion is cut off. */
const MAX_NAME_LENGTH = 39;

/** What the requests for a new overdraft need: the visit, their header and the service's title. */
export interface Opening {
  visit: Visit;
  header: OpeningHeader;
  title: string;
}

/** Opens a form for a new overdraft's limit and last day. The bank then suggests sets of deposits, and `onPick` gets the picked set. */
export function openOverdraftAdvice(opening: Opening, deposits: DepositList, onPick: (deposits: Deposit[]) => void): void {
  const days = toArray(deposits.coreAccounts)
    .map(({ endDate }) => parseDate(endDate))
    .filter((day) => !Number.isNaN(Number(day)));
  const last = days.sort((a, b) => Number(b) - Number(a))[0];
  clearElement(`#${PAGE}_txtSoTien`);
  writeValue(`#${PAGE}_ngaytrano`, last && formatDay(last));
  showSuggestionPart(false);
  changePage(PAGE);
  bindClick(`#${PAGE}_calculate`, () => askSuggestions(opening, deposits, onPick));
}

/** Asks the bank which deposits can secure the entered limit. Shows the first suggestions, with a button for the rest. */
function askSuggestions({ visit, header, title }: Opening, deposits: DepositList, onPick: (deposits: Deposit[]) => void): void {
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
      ...{
        header,
        categoryCode,
        productCode,
        requestType: "2",
        ...makeNewOverdraftScreenFields(title),
        ...makeDepositScreenFields(deposits),
      },
      ...{ expectAmount: amount, amountTuVan: amount, expectEndDate: date, ngayhethanTuvan: date },
    },
    {
      done({ suggestions }) {
        const all = toArray(suggestions);
        showSuggestions(all.slice(0, SHOWN_AT_FIRST), onPick);
        showSuggestionPart(true);
        const showAllButtons = findIn(PAGE, `#${PAGE}_viewmore`);
        for (const button of showAllButtons) button.hidden = all.length < SHOWN_AT_FIRST;
        bindClick(showAllButtons, (button) => {
          button.hidden = true;
          showSuggestions(all, onPick);
        });
      },
    },
  );
}

function showSuggestions(suggestions: Suggestion[], onPick: (deposits: Deposit[]) => void): void {
  const list = `#${PAGE}_listSaving`;
  writeValue(list, suggestions.length > 0 ? joinHtml(...suggestions.map(suggestionRow)) : emptyRow());
  const buttons = findIn(list, "input") as HTMLInputElement[];
  bindClick(`#${PAGE}_tiepTuc`, () => {
    const deposits = toArray(suggestions[buttons.findIndex(({ checked }) => checked)]?.savings);
    if (deposits.length > 0) onPick(deposits);
    else popUp(noDepositChosenText());
  });
}

const suggestionRow = ({ savingsString, ovdLimit, rate, endDate }: Suggestion) =>
  safe`<li><label><input type="radio" name="tkttv"><span>${shortenNames(savingsString)}<span class="hint">${endDate}${rate && ` · ${rate}${getText("b.year")}`}</span></span>
    <b>${amountOrBlank(ovdLimit)}</b></label></li>`;

/** Cuts off a suggestion's name so that it fits into the row. The name lists all deposits. */
const shortenNames = (names = "") => (names.length > MAX_NAME_LENGTH ? `${names.slice(0, MAX_NAME_LENGTH)}...` : names);

/** Shows or hides the suggestions and the buttons below them. */
function showSuggestionPart(isShown: boolean): void {
  showIf(findIn(PAGE, ".suggested"), isShown);
}
