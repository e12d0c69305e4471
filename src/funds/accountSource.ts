import type { DialogMode } from "../backend/client.ts";
import { ask } from "../backend/client.ts";
import type { Answer, Reply } from "../backend/functions.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { loadingIcon } from "../core/markup.ts";
import { noSource, type SourceOfFunds, state } from "../core/state.ts";
import { isEmptyObj, toArrayObject } from "../core/values.ts";
import { showLoading } from "../native/plugins.ts";
import { money } from "../platform/widgets/money.ts";
import { findIn, showPicture } from "../screen/elements.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { getText } from "../texts/texts.ts";
import type { Source } from "./functions.ts";
import { showSourceList } from "./sourceList.ts";
import { defaultForAccount, lineOf, numberInBlock } from "./sources.ts";

export interface SourceQuestion {
  categoryCode: string;
  providerCode?: string;
  /** The number of the account to start from. */
  defaultValue?: string;
}

type Heard = (source: SourceOfFunds, failure?: Reply) => void;

/**
 * Lets the customer choose what a savings, loan or wallet service is paid from. The choice stands in `SOURCE_AMOUNT`: read it
 * there when it is used, and stop while its balance is empty. The caller hears of the first choice, of each change whose
 * balance has arrived, and of a failure.
 */
export function sourceAmountNew(question: SourceQuestion, pageId: string, heard: Heard): void {
  if (isEmptyObj(question)) return;
  const page = pageId.replace("#", "");
  const load = { page, sources: [] as Source[] };
  latest = load;
  // Nothing may be taken from the source of the screen before
  state.SOURCE_AMOUNT = noSource();
  showSource(load, {});
  const list = findIn(page, ".source-list")[0];
  if (list) list.hidden = true;
  write(page, ".source-number, .source-amount", loadingIcon);
  bindClick(findIn(page, ".source-type, .source-ct .dropdown-label"), () => toggleList(load, heard));

  loadSourceAmount(
    question,
    ({ sources, chosen, balance }) => {
      if (latest !== load) return;
      load.sources = sources;
      for (const caption of findIn(page, "p.source-type")) caption.classList.toggle("arrow-down", sources.length > 1);
      showSource(load, chosen);
      takeSource(chosen, sources);
      takeBalance(page, balance);
      state.SOURCE_AMOUNT.flagChangeAccount = false;
      heard(state.SOURCE_AMOUNT);
    },
    (failure) => {
      if (latest !== load) return;
      write(page, ".source-amount", "_");
      write(page, ".source-number", getText("auto_payment.sourceNull"));
      if (failure) heard(state.SOURCE_AMOUNT, failure);
    },
    question.defaultValue,
  );
}

interface Load {
  page: string;
  sources: Source[];
}

/** The load whose page is served now: a late answer to another fills nothing. */
let latest: Load | undefined;

function toggleList(load: Load, heard: Heard): void {
  const list = findIn(load.page, ".source-list")[0];
  if (!list || load.sources.length < 2 || !state.SOURCE_AMOUNT.accountEwallet) return;
  list.hidden = !list.hidden;
  if (!list.hidden) selectListSource(list, load.sources, (source) => changeSource(load, source, heard));
}

function changeSource(load: Load, source: Source, heard: Heard): void {
  if (source.sourceObjectNumber === state.SOURCE_AMOUNT.accountEwallet) return;
  showSource(load, source);
  takeSource(source, load.sources);
  write(load.page, ".source-amount", loadingIcon);
  const chosen = state.SOURCE_AMOUNT;
  const isCurrent = () => state.SOURCE_AMOUNT === chosen && chosen.accountEwallet === source.sourceObjectNumber;
  getBalanceSource(
    source,
    (balance) => {
      if (!isCurrent()) return;
      takeBalance(load.page, balance);
      chosen.flagChangeAccount = true;
      heard(chosen);
    },
    () => {
      if (isCurrent()) write(load.page, ".source-amount", "_");
    },
  );
}

/** The new source at once, without a balance until its own has arrived. */
function takeSource(source: Source, sources: Source[]): void {
  state.SOURCE_AMOUNT = {
    ...noSource(),
    sources,
    accountEwallet: source.sourceObjectNumber ?? "",
    sourceType: source.sourceType ?? "",
    sourceId: source.sourceId ?? "",
    msgMaxLength: source.msgMaxLength,
    label_item: lineOf(source),
    sourceObjectName: source.sourceObjectName,
  };
}

function takeBalance(page: string, { availableBalance, ccy, minBalance }: SourceBalance): void {
  Object.assign(state.SOURCE_AMOUNT, { availableBalance, ccy, minBalance });
  write(page, ".source-amount", money(availableBalance) || "_");
}

function showSource({ page, sources }: Load, source: Source): void {
  write(page, ".source-number", numberInBlock(source, sources));
  write(page, ".source-name", source.sourceObjectName ?? "");
  for (const icon of findIn(page, "img.source-icon") as HTMLImageElement[]) showPicture(icon, source.icon);
}

const write = (page: string, selector: string, value: unknown) => setValueElement(findIn(page, selector), value);

export interface SourceBalance {
  availableBalance: string | number;
  blockedAmount?: string | number;
  currentBalance?: string | number;
  ccy: string;
  minBalance: string | number;
}

export interface LoadedSources {
  sources: Source[];
  chosen: Source;
  balance: SourceBalance;
}

/** Asks for the customer's sources, and for the balance of the one to start from. */
export function loadSourceAmount(
  { categoryCode, providerCode }: SourceQuestion,
  done: (loaded: LoadedSources) => void,
  failed: (answer?: Reply) => void,
  wanted?: string,
): void {
  showLoading();
  ask(
    "getListSourceAccountLink",
    { header: { categoryCode: categoryCode ?? "", providerCode: providerCode ?? "" } },
    ({ sourceAccountList }) => {
      const sources = toArrayObject(sourceAccountList);
      const chosen = defaultForAccount(sources, wanted);
      if (!chosen) {
        popUp("Không tìm thấy thông tin tài khoản nguồn");
        return failed();
      }
      const { sourceType = "", sourceObjectNumber = "" } = chosen;
      ask(
        "getBalanceAmount",
        { header: { sourceType }, sourceObjectNumber, _signature: [] },
        (answer) => done({ sources, chosen, balance: balanceOf(answer) }),
        tellIfLost(failed),
        DIALOG_MODE.HIDDEN,
        true,
      );
    },
    tellIfLost(failed),
    DIALOG_MODE.ALWAYS,
    true,
  );
}

export function getBalanceSource(
  { sourceType = "", sourceId = "", sourceObjectNumber = "" }: Source,
  done: (balance: SourceBalance) => void,
  failed?: (answer?: Reply) => void,
  dialog: DialogMode = DIALOG_MODE.HIDDEN,
): void {
  ask(
    "getBalanceAmount",
    { header: { sourceType, sourceId }, sourceObjectNumber, _signature: [] },
    (answer) => done(balanceOf(answer)),
    tellIfLost(failed),
    dialog,
    true,
  );
}

/** Without a connection the customer is told here, and the caller hears of it too: its block must stop loading. */
const tellIfLost = (failed?: (answer?: Reply) => void) => (answer?: Reply) => {
  if (!answer) popUp(getText("mes.system_error"));
  failed?.(answer);
};

const balanceOf = (answer: Answer<"getBalanceAmount">): SourceBalance => ({
  availableBalance: answer.availableBalance ?? "",
  blockedAmount: answer.blockedAmount,
  currentBalance: answer.currentBalance,
  ccy: answer.ccy || "VND",
  minBalance: answer.minBalance || 0,
});

/** Offers sources in a list, which closes at the choice. */
export function selectListSource(list: HTMLElement, sources: Source[], picked?: (source: Source) => void): void {
  showSourceList(list, sources, (source) => {
    list.hidden = true;
    picked?.(source);
  });
}
