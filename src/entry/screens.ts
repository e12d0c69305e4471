/*
 * Gives native the functions that open screens by name. They take one of three ways: an opener
 * from `route.ts`, a call to a function that a feature publishes, or loading a view and changing
 * to one of its pages. Many of them also set or clear the service on screen, which is state shared
 * with the rest of the app, and do so before the screen opens. The contact page and the
 * transaction book have functions of their own, which fill in elements of the page.
 */
import { safe, text } from "../core/markup.ts";
import { callByName } from "../core/names.ts";
import { type Service, setServiceOnScreen } from "../core/service.ts";
import { isEmpty, isEmptyText, isObject, tryParseJSON } from "../core/values.ts";
import { fetchConfigSetting } from "../native/storedData.ts";
import { find } from "../screen/elements.ts";
import { clearElement, writeValue } from "../screen/fields/fields.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadView } from "../screen/pages/loader.ts";
import { endNavigationScope } from "../screen/place/navigation.ts";
import { getText } from "../texts/texts.ts";
import { makeServiceOpener, openOverdraftService, openSavingsService, openService, readNativeRecord } from "./route.ts";

/** Returns a function that opens a page of a view. */
const makePageOpener = (view: string, page: string) => () => {
  // Ends the scope before loading starts, so that work still tied to the screen before, such as a
  // wait for a feature's code, counts as over and doesn't act on the new screen.
  endNavigationScope();
  loadView(view, () => changePage(page));
};

/** Returns a function that opens a page of a view that belongs to no service. */
const makePlainPageOpener = (view: string, page: string) => () => {
  // Clears the service that an earlier call may have left, before the page opens.
  setServiceOnScreen(undefined);
  makePageOpener(view, page)();
};

/** The screens that native opens by name. */
export const RouteHelper = {
  redirect: openService,
  redirectOverDraft: openOverdraftService,
  redirectSavings: openSavingsService,
  redirectContactPage: openContactPage,
  openTransactionContactPage: prepareBookSettings,

  openDelayFlightPTI: makeServiceOpener("TranferInsurrance.startPage"),
  queryLoanInfoCredit: makeServiceOpener("LoanInfo.startPage"),
  queryOverDraftInfo: makeServiceOpener("OverDraftInfo.startPage"),
  queryAvaiable: makeServiceOpener("QueryAvaiable.startPage"),
  AccountStatement: makeServiceOpener("AccStatement.startPage"),
  openPaymentAuthorization: makeServiceOpener("TransactionBook.startPage"),
  openGameAcc: makeServiceOpener("GamePurchaseObj.startPage"),
  // Opens the same screen as `queryOverDraftInfo`, but keeps the navigation scope and the service
  // on screen as they are. Without a service it still calls the opener, with undefined, where
  // `queryOverDraftInfo` would show a message instead.
  gotoHybrid: (service?: Service) => callByName("OverDraftInfo.startPage", [readNativeRecord(service)]),
  gotoSendOpinionPage(service?: Service) {
    const read = readNativeRecord(service);
    // An empty record doesn't replace the service on screen, but is still passed on to the screen.
    if (!isEmpty(read)) setServiceOnScreen(read);
    callByName("SendOpinion.startPage", [read]);
  },
  gotoSharePage(service?: Service) {
    setServiceOnScreen(undefined);
    callByName("ShareObj.startPage", [readNativeRecord(service)]);
  },
  openRingPage() {
    setServiceOnScreen(undefined);
    callByName("alertSticky.listAlerts");
  },
  openSetupTransactionTypePage() {
    setServiceOnScreen(undefined);
    // Passes an empty record, so that the opener gets an object although no service was tapped.
    callByName("AuthenAccount.openAuthenPage", [{}]);
  },
  openLinkCardAccountPage() {},

  openSetupFaceIdPage: makePageOpener("pages/cai-dat/quan-ly-xac-thuc", "xacthucfaceIDPage"),
  openSetupTouchIDPage: makePageOpener("pages/cai-dat/quan-ly-xac-thuc", "xacthucvantayPage"),
  openChangePasswordPage: makePageOpener("pages/cai-dat/quan-ly-xac-thuc", "thaydoimatkhauPage"),
  openPersonalInformationPage: makePageOpener("pages/cai-dat/index", "caidatthongtincanhanPage"),
  gotoTermUsePage: makePlainPageOpener("view/term-of-use/term-use", "termsOfUsePage"),
  gotoIntroduceQVBPage: makePlainPageOpener("view/term-of-use/term-use", "introduceQVBPage"),
  gotoIntroduceMRVh: makePlainPageOpener("view/term-of-use/term-use", "introduceMRVPage"),
};

/** Opens the page that says how to reach the bank. A setting of the bank's replaces the details in the HTML. */
function openContactPage(): void {
  // The page is shown inside the callback, so its rows are filled before the customer sees it. If
  // the setting holds no JSON object, the page opens with the details from the HTML.
  fetchConfigSetting({ parCode: "CONTACT_MRVH", parName: "CONFIG_CONTACT_MRVH" }, (setting) => {
    const contact = tryParseJSON(setting?.parValue);
    if (isObject(contact)) fillContact(contact);
    changePage("contactMRVhPage");
  });
}

function fillContact(contact: Record<string, unknown>): void {
  // Goes through the known rows and not through the setting, so other fields of the setting are
  // ignored. A setting with only `email` replaces that row and leaves the other three alone.
  for (const [name, show] of Object.entries(CONTACT_ROWS)) {
    const [row] = find(`#contactMRVhPage .${name}`);
    if (!row || isEmptyText(contact[name])) continue;
    // The bank's details are the same in every language
    row.removeAttribute("data-translation");
    writeValue(row, show(contact[name]));
  }
}

const link = (scheme: string, target: unknown) => safe`<a href="${scheme}:${target}">${target}</a>`;

/**
 * Each key is both a field of the bank's setting and the class of a row in the HTML, so the three
 * names must stay equal. The function turns the field's value into the content of the row.
 */
const CONTACT_ROWS = {
  address: text,
  support: text,
  // The note about the fee carries its own `data-translation`, as `fillContact` removes that of
  // the row. The note can thus still be translated, while the number stays.
  hotline: (target: unknown) => safe`${link("tel", target)}<b data-translation="contact.fee">${getText("contact.fee")}</b>`,
  email: (target: unknown) => link("mailto", target),
};

/** Loads the page with the settings of the transaction book and sets its title, but doesn't show it. */
function prepareBookSettings(title: string): void {
  loadView("pages/cai-dat/danh-ba-giao-dich", () => {
    clearElement("#themDanhBaGiaoDichPage_maTT");
    writeValue("#danhBaGiaoDichPage_title", title);
    // The second argument of `toggle` sets the class instead of flipping it, so the `TT` tab
    // becomes active and the others don't, whichever was active before.
    for (const tab of document.querySelectorAll("#danhBaGiaoDichPage_bookTabs [data-book]")) {
      tab.classList.toggle("active", tab.getAttribute("data-book") === "TT");
    }
  });
}
