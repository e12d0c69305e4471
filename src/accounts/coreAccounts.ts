import { showFailure } from "../backend/failures.ts";
import type { AnyAnswer, AnyRequest, RequestFields } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { isArray, toArray } from "../core/values.ts";
import { checkIdentified } from "../customer/customerFile.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { popHistory } from "../screen/pages/history.ts";
import { openHome } from "../screen/pages/home.ts";
import { loadView } from "../screen/pages/loader.ts";
import { isCurrentPage } from "../screen/place/currentPage.ts";
import { type Identity, user } from "../session/user.ts";
import { getText } from "../texts/texts.ts";
import { type CoreAccount, LEVELS_WITH_ACCOUNTS } from "./functions.ts";

/** A page that is open while it loads the customer's accounts. */
interface AccountsPage {
  visit: Visit;
  page: string;
  /** Runs when loading ends without accounts that the customer may see. It needn't tell them why. */
  onNoAccounts(): void;
}

/**
 * Asks the bank if the customer's identification lets them see accounts. If not, or if that fails, tells them and runs `onNoAccounts`.
 * That may also run because they have left the page. `customerNo` is the user's `cifNo` for balances, `custNo` for statements.
 */
export function checkIdentityLevel({ visit, page, onNoAccounts }: AccountsPage, customerNo: string, onAllowed: () => void): void {
  visit.load(
    "getCustomer",
    { customerNo },
    {
      done({ customer }) {
        if (isCurrentPage(page) && canSeeAccounts(customer)) onAllowed();
        else onNoAccounts();
      },
      failed: onNoAccounts,
    },
  );
}

interface AccountsOptions {
  /** Runs with all accounts if at least one is in use and verified. */
  done(accounts: CoreAccount[]): void;
  /** Runs when the customer has closed the notice that none of their accounts is verified yet. */
  onUnverifiedNoticeClosed?(): void;
  /** Runs if the bank's answer has no list, not even an empty one. Has to tell the customer. By default `openNotLinkedPage`. */
  showListMissing?(reason?: string): void;
  /** Runs if the bank refuses because no account is linked. Has to tell the customer. By default `openNotLinkedPage`. */
  showNoneLinked?(answer: AnyAnswer): void;
}

/**
 * Asks the bank for the accounts linked to the wallet. First call `checkIdentityLevel`, as not every customer may see them. `done` gets all
 * accounts if at least one is verified. Otherwise `onNoAccounts` runs and the customer is told why. If none is linked, a page says so.
 * `showNoneLinked` replaces that page if the bank refuses the request for that reason, `showListMissing` if its answer has no list.
 */
export function fetchAccounts(
  { visit, page, onNoAccounts }: AccountsPage,
  request: Omit<RequestFields<"getListCoreAccount">, "userName"> & AnyRequest,
  { done, onUnverifiedNoticeClosed, showListMissing, showNoneLinked = openNotLinkedPage }: AccountsOptions,
): void {
  const stop = (showReason: () => void) => {
    onNoAccounts();
    if (isCurrentPage(page)) showReason();
  };
  visit.load(
    "getListCoreAccount",
    { ...request, userName: user().userName },
    {
      signed: [],
      dialog: DIALOG_MODE.HIDDEN,
      done({ coreAccount, resultDesc }) {
        const accounts = toArray(coreAccount);
        if (accounts.some(isVerified)) done(accounts);
        else if (accounts.length > 0) stop(() => popUp(getText("thongbao.TKChuaXacMinh"), { handler: onUnverifiedNoticeClosed }));
        else if (showListMissing && !isArray(coreAccount)) stop(() => showListMissing(resultDesc));
        else stop(openNotLinkedPage);
      },
      interrupted: onNoAccounts,
      failed: (answer, problem) =>
        stop(() => {
          if (answer && isNoAccountRefusal(answer)) showNoneLinked(answer);
          else showFailure(answer, problem);
        }),
    },
  );
}

/** Returns true if the customer's level of identification lets them see their accounts. Otherwise tells them why they can't. */
function canSeeAccounts(customer: Identity | undefined): boolean {
  if (!checkIdentified(customer)) return false;
  const isAllowed = LEVELS_WITH_ACCOUNTS.includes(customer.identifyId);
  if (!isAllowed) popUp(getText("thongbao.TKChuaDinhDanh"), { label: getText("mes.back_home"), handler: openHome });
  return isAllowed;
}

const isVerified = ({ status, verifyStatus }: CoreAccount) => status === "A" && /^[BPO]$/i.test(verifyStatus ?? "");

/** True if the bank has refused because there is no account. */
const isNoAccountRefusal = ({ resultCode }: AnyAnswer) => /^notfound$/i.test(String(resultCode));

/**
 * Opens the page that says that no account is linked to the wallet. Call it after the page that was to show the accounts has opened: going
 * back then skips that page.
 */
export function openNotLinkedPage(): void {
  loadView("view/bank-service/QueryAccountTranfer/NotLinked", () => {
    popHistory();
    changePage("chuaLienKetNH");
  });
}
