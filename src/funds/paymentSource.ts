import { ask } from "../backend/client.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { loadingIcon, safe, setHtml } from "../core/markup.ts";
import type { RouteOptions } from "../core/service.ts";
import { toArrayObject } from "../core/values.ts";
import { activePage } from "../platform/frame.ts";
import { money } from "../platform/widgets/money.ts";
import { showPicture } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import type { Source } from "./functions.ts";
import { showSourceList } from "./sourceList.ts";
import { defaultForPayment, lineOf, numberInBlock } from "./sources.ts";

/** The source that a payment is taken from, as the customer sees it on the page. */
export interface ChosenSource {
  sourceId: string;
  sourceType: string;
  sourceObjectNumber: string;
  sourceObjectName: string;
  sourceDisplayName: string;
  /** What can be spent. 0 while it loads and when it can't be had. */
  availableBalance: number;
}

interface Picker {
  pageId: string;
  sources: Source[];
  chosen?: ChosenSource;
  /** Asks once more for what couldn't be had. */
  again?(): void;
}

/** By page, so that going back to one finds the source that it shows. Each load makes a new picker: a late answer fills none. */
const pickers = new Map<string, Picker>();
const isCurrent = (picker: Picker) => pickers.get(picker.pageId) === picker;

/** The source that a page shows at this moment: a copy, which a later pick or balance doesn't change. */
export function chosenSource(pageId: string): ChosenSource | undefined {
  const chosen = pickers.get(pageId)?.chosen;
  return chosen && { ...chosen };
}

/** Lists the customer's sources on a payment page and chooses one: that of the options, else the default. */
export function getSourceAmount(pageId: string, categoryCode: string, options?: RouteOptions, done?: () => void): void {
  const load: Picker = { pageId: pageId.replace("#", ""), sources: [] };
  pickers.set(load.pageId, load);
  showNothingYet(load);
  const failed = () => {
    if (!isCurrent(load)) return;
    for (const name of ["account", "availBalance"]) write(load, name, "_");
    load.again = () => getSourceAmount(pageId, categoryCode, options, done);
  };
  ask(
    "getListSourceAccountLink",
    { header: { categoryCode } },
    ({ sourceAccountList }) => {
      if (!isCurrent(load)) return;
      load.sources = toArrayObject(sourceAccountList);
      const first = handedOver(load.sources, options) ?? defaultForPayment(load.sources);
      if (!first) {
        failed();
        return popUp(getText("s.sourceNull"));
      }
      showSourceList(part(load, "sourceList"), load.sources, (source) => choose(load, source));
      markAsList(load);
      choose(load, first);
      done?.();
    },
    failed,
    DIALOG_MODE.ALWAYS,
    true,
  );
}

/** Opens or closes the list of sources on the page. With less than two to choose from, a tap asks again for what failed. */
export function toggleSourceAccountBox(): void {
  const picker = pickers.get(activePage()?.id ?? "");
  const list = picker && part(picker, "sourceList");
  if (!list) return;
  if (picker.sources.length > 1) list.hidden = !list.hidden;
  else picker.again?.();
}

export function closeSourceList(pageId: string): void {
  const list = document.getElementById(`${pageId}_sourceList`);
  if (list) list.hidden = true;
}

const part = ({ pageId }: Picker, name: string) => document.getElementById(`${pageId}_${name}`);

function showNothingYet(load: Picker): void {
  for (const name of ["account", "availBalance"]) {
    const place = part(load, name);
    if (place) setHtml(place, loadingIcon);
  }
  write(load, "accountType", "");
  showIcon(load, undefined);
  markAsList(load);
  for (const name of HIDDEN_FIELDS) setField(load, name, "");
}

/** The source that the screen before this one had chosen. */
function handedOver(sources: Source[], options?: RouteOptions): Source | undefined {
  if (!options?.sourceId) return undefined;
  return (
    sources.find((source) => source.sourceId === options.sourceId) ?? {
      sourceId: options.sourceId,
      sourceType: options.sourceType,
      sourceObjectNumber: options.sourceNumber,
      sourceObjectName: options.sourceObjectName,
      sourceDisplayName: options.sourceDisplayName,
    }
  );
}

function markAsList(load: Picker): void {
  const caption = document.querySelector(`#${load.pageId} .source-type`);
  caption?.classList.toggle("arrow-down", load.sources.length > 1);
}

const HIDDEN_FIELDS = ["sourceType", "sourceId", "sourceObjectNumber"] as const;

/** One record feeds the block, the hidden fields, the balance and the requests. */
function choose(load: Picker, source: Source): void {
  const chosen: ChosenSource = {
    sourceId: source.sourceId ?? "",
    sourceType: source.sourceType ?? "",
    sourceObjectNumber: source.sourceObjectNumber ?? "",
    sourceObjectName: source.sourceObjectName ?? "",
    sourceDisplayName: lineOf(source),
    availableBalance: 0,
  };
  load.chosen = chosen;
  write(load, "accountType", chosen.sourceObjectName);
  write(load, "account", numberInBlock(source, load.sources));
  showIcon(load, source.icon);
  for (const name of HIDDEN_FIELDS) setField(load, name, chosen[name]);
  closeSourceList(load.pageId);
  askBalance(load, chosen);
}

/** A balance counts only while its source is still the chosen one. */
function askBalance(load: Picker, chosen: ChosenSource): void {
  const isChosen = () => isCurrent(load) && load.chosen === chosen;
  load.again = undefined;
  const place = part(load, "availBalance");
  if (place) setHtml(place, loadingIcon);
  const { sourceType, sourceId, sourceObjectNumber } = chosen;
  ask(
    "getBalanceAmount",
    { header: { sourceType, sourceId }, sourceObjectNumber, _signature: [] },
    ({ availableBalance }) => {
      if (!isChosen()) return;
      chosen.availableBalance = Number(availableBalance) || 0;
      write(load, "availBalance", money(chosen.availableBalance));
    },
    (answer) => {
      if (!isChosen()) return;
      write(load, "availBalance", "_");
      load.again = () => askBalance(load, chosen);
      if (activePage()?.id === load.pageId) popUp(answer?.resultDesc || getText("mes.service_error"));
    },
    DIALOG_MODE.HIDDEN,
    true,
  );
}

function write(load: Picker, name: string, value: string): void {
  const place = part(load, name);
  if (place) setHtml(place, safe`${value}`);
}

function setField(load: Picker, name: string, value: string): void {
  const field = part(load, name);
  if (field instanceof HTMLInputElement) field.value = value;
}

function showIcon(load: Picker, address: string | undefined): void {
  const icon = part(load, "icon");
  if (icon instanceof HTMLImageElement) showPicture(icon, address);
}
