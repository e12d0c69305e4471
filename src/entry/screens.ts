import { safe, text } from "../core/markup.ts";
import { callNamed } from "../core/names.ts";
import { type RouteEntry, showService } from "../core/service.ts";
import { isEmptyObj, isEmptyStr, isObject, tryParseJSON } from "../core/values.ts";
import { getMobileConfig } from "../native/kept.ts";
import { find } from "../screen/elements.ts";
import { clearElement, setValueElement } from "../screen/fields/fields.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { startNavigation } from "../screen/place/navigation.ts";
import { getText } from "../texts/texts.ts";
import { readGiven, redirect, redirectOverDraft, redirectSavings, serviceEntry } from "./route.ts";

/** Shows a page of a view. */
const pageOf = (view: string, page: string) => () => {
  startNavigation();
  loadPage(view, () => changePage(page));
};

/** The same for a page that belongs to no service. */
const plainPageOf = (view: string, page: string) => () => {
  showService(undefined);
  pageOf(view, page)();
};

/** The screens that native opens by name. */
export const RouteHelper = {
  redirect,
  redirectOverDraft,
  redirectSavings,
  redirectContactPage,
  openTransactionContactPage,

  openDelayFlightPTI: serviceEntry("TranferInsurrance.startPage"),
  queryLoanInfoCredit: serviceEntry("LoanInfo.startPage"),
  queryOverDraftInfo: serviceEntry("OverDraftInfo.startPage"),
  queryAvaiable: serviceEntry("QueryAvaiable.startPage"),
  AccountStatement: serviceEntry("AccStatement.startPage"),
  openPaymentAuthorization: serviceEntry("TransactionBook.startPage"),
  openGameAcc: serviceEntry("GamePurchaseObj.startPage"),
  gotoHybrid: (entry?: RouteEntry) => callNamed("OverDraftInfo.startPage", [readGiven(entry)]),
  gotoSendOpinionPage(given?: RouteEntry) {
    const entry = readGiven(given);
    if (!isEmptyObj(entry)) showService(entry);
    callNamed("SendOpinion.startPage", [entry]);
  },
  gotoSharePage(entry?: RouteEntry) {
    showService(undefined);
    callNamed("ShareObj.startPage", [readGiven(entry)]);
  },
  openRingPage() {
    showService(undefined);
    callNamed("alertSticky.listAlerts");
  },
  openSetupTransactionTypePage() {
    showService(undefined);
    callNamed("AuthenAccount.openAuthenPage", [{}]);
  },
  openLinkCardAccountPage() {},

  openSetupFaceIdPage: pageOf("pages/cai-dat/quan-ly-xac-thuc", "xacthucfaceIDPage"),
  openSetupTouchIDPage: pageOf("pages/cai-dat/quan-ly-xac-thuc", "xacthucvantayPage"),
  openChangePasswordPage: pageOf("pages/cai-dat/quan-ly-xac-thuc", "thaydoimatkhauPage"),
  openPersonalInformationPage: pageOf("pages/cai-dat/index", "caidatthongtincanhanPage"),
  gotoTermUsePage: plainPageOf("view/term-of-use/term-use", "termsOfUsePage"),
  gotoIntroduceQVBPage: plainPageOf("view/term-of-use/term-use", "introduceQVBPage"),
  gotoIntroduceMRVh: plainPageOf("view/term-of-use/term-use", "introduceMRVPage"),
};

/** Shows how to reach the bank, as native's configuration has it; without one the page keeps its own texts. */
function redirectContactPage(): void {
  getMobileConfig({ parCode: "CONTACT_MRVH", parName: "CONFIG_CONTACT_MRVH" }, (entry) => {
    const contact = tryParseJSON(entry?.parValue);
    if (isObject(contact)) fillContact(contact);
    changePage("contactMRVhPage");
  });
}

function fillContact(contact: Record<string, unknown>): void {
  for (const [name, show] of Object.entries(CONTACT_ROWS)) {
    const [row] = find(`#contactMRVhPage .${name}`);
    if (!row || isEmptyStr(contact[name])) continue;
    // What the bank has configured holds in every language
    row.removeAttribute("data-translation");
    setValueElement(row, show(contact[name]));
  }
}

const link = (scheme: string, to: unknown) => safe`<a href="${scheme}:${to}">${to}</a>`;

const CONTACT_ROWS = {
  address: text,
  support: text,
  hotline: (to: unknown) => safe`${link("tel", to)}<b data-translation="contact.fee">${getText("contact.fee")}</b>`,
  email: (to: unknown) => link("mailto", to),
};

/** Prepares the payment tab of the transaction book's settings, under the title that native gives. */
function openTransactionContactPage(title: string): void {
  loadPage("pages/cai-dat/danh-ba-giao-dich", () => {
    clearElement("#themDanhBaGiaoDichPage_maTT");
    setValueElement("#danhBaGiaoDichPage_title", title);
    for (const tab of document.querySelectorAll("#danhBaGiaoDichPage_bookTabs [data-book]")) {
      tab.classList.toggle("active", tab.getAttribute("data-book") === "TT");
    }
  });
}
