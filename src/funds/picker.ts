import type { Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { loadingIcon, safe } from "../core/markup.ts";
import { toArrayObject } from "../core/values.ts";
import { money } from "../platform/widgets/money.ts";
import { findIn, showPicture } from "../screen/elements.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { isOnScreen, wait, whileHere } from "../screen/pages/place.ts";
import { getText } from "../texts/texts.ts";
import type { Source } from "./functions.ts";
import { showSourceList } from "./sourceList.ts";
import { lineOf, numberInBlock } from "./sources.ts";

/** What the customer pays from, as they see it on the page: a copy, which a later choice or balance doesn't change. */
export interface ChosenSource {
  sourceId: string;
  sourceType: string;
  sourceObjectNumber: string;
  sourceObjectName: string;
  /** On one line. */
  sourceDisplayName: string;
  /** What can be spent. Nothing while it isn't known: then nothing can be paid either. */
  availableBalance?: number;
  minBalance?: number;
  ccy: string;
  /** All that the bank says of it. */
  record: Source;
}

/** What makes one page's choice differ from another's. */
export interface Choosing {
  header: { categoryCode: string; providerCode?: string };
  /** The source to start from. */
  first(sources: Source[]): Source | undefined;
  /** What the block says when there is no source. */
  none: string;
  /** Hears of the first source and of every other once its balance is known, and of nothing when the sources can't be had. */
  changed?(chosen: ChosenSource | undefined, failure?: Reply): void;
}

interface Picker extends Choosing {
  page: string;
  visit: Visit;
  sources: Source[];
  chosen?: ChosenSource;
  /** Asks once more for what couldn't be had. */
  again?(): void;
  /** Whoever waits for a balance. Each says whether the customer still does. */
  waiting: (() => boolean)[];
}

/** By page, so that going back to one finds the source that it shows. */
const pickers = new Map<string, Picker>();

/** The source that a page shows at this moment. */
export function chosenSource(page: string): ChosenSource | undefined {
  const chosen = pickers.get(page)?.chosen;
  return chosen && { ...chosen };
}

/** Goes on with the page's source once its balance is known. Where it can't be had, the customer has been told. */
export function withSource(page: string, done: (source: ChosenSource) => void): void {
  const picker = pickers.get(page);
  const chosen = chosenSource(page);
  if (chosen?.availableBalance !== undefined) return done(chosen);
  if (!picker) return popUp(getText("s.selectSource"));
  const [isHere, end] = [whileHere(), wait()];
  picker.waiting.push(() => {
    end();
    const known = chosenSource(page);
    if (isHere() && known?.availableBalance !== undefined) done(known);
    return isHere();
  });
  picker.again?.();
}

/** Lists the customer's sources on a page and chooses the first. */
export function openPicker(visit: Visit, page: string, choosing: Choosing): void {
  const picker: Picker = { ...choosing, page, visit, sources: [], waiting: [] };
  pickers.set(page, picker);
  write(picker, ".source-number, .source-amount", loadingIcon);
  write(picker, ".source-name", "");
  showIcon(picker, undefined);
  markAsList(picker);
  closeSourceList(page);
  askSources(picker);
}

/** Opens or closes the list of sources on the page, where there is a choice. What couldn't be had is asked for again. */
export function toggleSourceList(page: string): void {
  const picker = pickers.get(page);
  const list = findIn(page, ".source-list")[0];
  if (!picker || !list) return;
  if (picker.sources.length > 1) setOpen(page, list.hidden === true);
  picker.again?.();
}

const closeSourceList = (page: string): void => setOpen(page, false);

function setOpen(page: string, isOpen: boolean): void {
  for (const list of findIn(page, ".source-list")) list.hidden = !isOpen;
  for (const button of findIn(page, ".source-ct .dropdown-label")) button.ariaExpanded = String(isOpen);
}

function askSources(picker: Picker): void {
  const { page, visit, header, changed } = picker;
  const failed = (failure?: Reply) => {
    write(picker, ".source-number", picker.none);
    offerAgain(picker);
    picker.again = () => askSources(picker);
    settle(picker);
    changed?.(undefined, failure);
  };
  picker.again = undefined;
  visit.load(
    "getListSourceAccountLink",
    { header },
    {
      about: `sources of ${page}`,
      done({ sourceAccountList }) {
        picker.sources = toArrayObject(sourceAccountList);
        const first = picker.first(picker.sources);
        if (!first) {
          popUp(getText("s.sourceNull"));
          return failed();
        }
        for (const list of findIn(page, ".source-list")) {
          showSourceList(list, picker.sources, (source) => {
            closeSourceList(page);
            findIn(page, ".source-ct .dropdown-label")[0]?.focus({ preventScroll: true });
            if (source !== picker.chosen?.record) choose(picker, source);
          });
        }
        markAsList(picker);
        choose(picker, first);
      },
      failed,
    },
  );
}

/** One record feeds the block, the balance and the requests. */
function choose(picker: Picker, source: Source): void {
  const chosen: ChosenSource = {
    sourceId: source.sourceId ?? "",
    sourceType: source.sourceType ?? "",
    sourceObjectNumber: source.sourceObjectNumber ?? "",
    sourceObjectName: source.sourceObjectName ?? "",
    sourceDisplayName: lineOf(source),
    ccy: "VND",
    record: source,
  };
  picker.chosen = chosen;
  write(picker, ".source-name", chosen.sourceObjectName);
  write(picker, ".source-number", numberInBlock(source, picker.sources));
  showIcon(picker, source.icon);
  askBalance(picker, chosen);
}

/** A balance counts only while its source is still the chosen one. */
function askBalance(picker: Picker, chosen: ChosenSource): void {
  const { page, visit, changed } = picker;
  const { sourceType, sourceId, sourceObjectNumber } = chosen;
  const failed = (text?: string) => {
    offerAgain(picker);
    picker.again = () => askBalance(picker, chosen);
    // The page may only come up once there is a balance
    if (settle(picker) || isOnScreen(page)) popUp(text || getText("mes.service_error"));
  };
  picker.again = undefined;
  write(picker, ".source-amount", loadingIcon);
  visit.load(
    "getBalanceAmount",
    { header: { sourceType, sourceId }, sourceObjectNumber, _signature: [] },
    {
      about: `balance of ${page}`,
      dialog: DIALOG_MODE.HIDDEN,
      done({ availableBalance, minBalance, ccy }) {
        const balance = wholeBalance(availableBalance);
        if (balance === undefined) return failed();
        Object.assign(chosen, { availableBalance: balance, minBalance: wholeBalance(minBalance) ?? 0, ccy: ccy || "VND" });
        write(picker, ".source-amount", money(balance));
        settle(picker);
        changed?.({ ...chosen });
      },
      failed: (answer) => failed(answer?.resultDesc),
    },
  );
}

/** Accounts may be overdrawn, and hold parts of a đồng, which nobody can spend. */
const wholeBalance = (balance: unknown): number | undefined =>
  /^-?\d+(\.\d+)?$/.test(String(balance)) ? Math.trunc(Number(balance)) : undefined;

function settle(picker: Picker): boolean {
  return picker.waiting.splice(0).filter((goOn) => goOn()).length > 0;
}

const write = ({ page }: Picker, selector: string, value: unknown) => setValueElement(findIn(page, selector), value);

/** The whole block can be tapped. */
const offerAgain = (picker: Picker) =>
  write(picker, ".source-amount", safe`_ <span class="number">${getText("common.tryagain")}</span>`);

function markAsList({ page, sources }: Picker): void {
  for (const caption of findIn(page, "p.source-type")) caption.classList.toggle("arrow-down", sources.length > 1);
}

function showIcon({ page }: Picker, address?: string): void {
  for (const icon of findIn(page, "img.source-icon")) if (icon instanceof HTMLImageElement) showPicture(icon, address);
}
