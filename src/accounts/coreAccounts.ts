import { showFailure } from "../backend/failures.ts";
import type { Ask, Reply, RequestParts } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { isArray, toArrayObject } from "../core/values.ts";
import { type Identity, isKnown } from "../customer/file.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { leavePage } from "../screen/pages/history.ts";
import { loadHome } from "../screen/pages/home.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { isCurrentPage } from "../screen/place/currentPage.ts";
import { user } from "../session/user.ts";
import { getText } from "../texts/texts.ts";
import { type CoreAccount, LEVELS } from "./functions.ts";

/** A page that fills in what the customer has at the bank, while it is before them. */
interface Asking {
  visit: Visit;
  page: string;
  /** There is nothing to show. The customer is told why. */
  stopped(): void;
}

/** Lets a customer see their accounts at the bank, if they are well enough known there. */
export function askCustomer({ visit, page, stopped }: Asking, customerNo: string, passed: () => void): void {
  visit.load(
    "getCustomer",
    { customerNo },
    {
      done({ customer }) {
        if (isCurrentPage(page) && mayEnter(customer)) passed();
        else stopped();
      },
      failed: stopped,
    },
  );
}

/** What becomes of the question for the accounts. */
interface Listing {
  /** One of them at least is in use and verified. */
  done(accounts: CoreAccount[]): void;
  /** Runs when the customer has read that they aren't verified yet. */
  leave?(): void;
  /** The bank has sent no list, not even an empty one. Without this that counts as no account. */
  unlisted?(reason?: string): void;
  /** The bank has refused, as there is no account. Without this its words on that aren't told. */
  notFound?(answer: Reply): void;
}

/** Asks for the accounts that are linked to the wallet. */
export function askAccounts(
  { visit, page, stopped }: Asking,
  asked: Omit<Ask<"getListCoreAccount">, "userName"> & RequestParts,
  { done, leave, unlisted, notFound = showNotLinked }: Listing,
): void {
  const stop = (tell: () => void) => {
    stopped();
    if (isCurrentPage(page)) tell();
  };
  visit.load(
    "getListCoreAccount",
    { ...asked, userName: user().name },
    {
      signed: [],
      dialog: DIALOG_MODE.HIDDEN,
      done({ coreAccount, resultDesc }) {
        const accounts = toArrayObject(coreAccount);
        if (accounts.some(isVerified)) done(accounts);
        else if (accounts.length > 0) stop(() => popUp(getText("thongbao.TKChuaXacMinh"), { handler: leave }));
        else if (unlisted && !isArray(coreAccount)) stop(() => unlisted(resultDesc));
        else stop(showNotLinked);
      },
      stayed: stopped,
      failed: (answer, problem) =>
        stop(() => {
          if (answer && isNotFound(answer)) notFound(answer);
          else showFailure(answer, problem);
        }),
    },
  );
}

function mayEnter(customer: Identity | undefined): boolean {
  if (!isKnown(customer)) return false;
  const isAllowed = LEVELS.includes(customer.identifyId);
  if (!isAllowed) popUp(getText("thongbao.TKChuaDinhDanh"), { label: getText("mes.back_home"), handler: loadHome });
  return isAllowed;
}

const isVerified = ({ status, verifyStatus }: CoreAccount) => status === "A" && /^[BPO]$/i.test(verifyStatus ?? "");

/** The bank refuses to list accounts where there are none. */
const isNotFound = ({ resultCode }: Reply) => /^notfound$/i.test(String(resultCode));

/** Tells that no account is linked to the wallet. Back leads past the page that has nothing to show. */
export function showNotLinked(): void {
  loadPage("view/bank-service/QueryAccountTranfer/NotLinked", () => {
    leavePage();
    changePage("chuaLienKetNH");
  });
}
