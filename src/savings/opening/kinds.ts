import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";

/** A kind of deposit: the bank's codes for it, and the titles of its pages. */
export interface DepositKind {
  typeSavings?: string;
  accountType?: string;
  savingsCreateType: string;
  productCode?: string;
  isNewFunction?: boolean;
  /** Titles of the form, the list of terms, the confirmation and the receipt. */
  title1?: string;
  title2?: string;
  title3?: string;
  title4?: string;
}

/** Returns the bank's codes and page titles for a service's deposits. For an unknown service, they are undefined or empty. */
export function depositKindOf(categoryCode: string): DepositKind {
  if (categoryCode.includes("D_SAVINGS_REGULAR")) {
    const titles = makeTitles("bankService.savings.TermDeposit", "title.Savings.createSavingsPages");
    return { typeSavings: "TKT", accountType: "TKT", savingsCreateType: "ST", productCode: "CREATE_SAVINGS", ...titles };
  }
  if (categoryCode === "D_SAVINGS_TOPUP") {
    const kind = { typeSavings: "TKGG", accountType: "TKGG", savingsCreateType: "GG", productCode: "CREATE_SAVINGS_PART" };
    return { ...kind, isNewFunction: true, ...makeTitles("topup.open.title_page1", "topup.open.title_page2") };
  }
  return { savingsCreateType: "" };
}

const makeTitles = (form: TextKey, confirmation: TextKey) => ({
  title1: getText(form),
  title2: getText("b.select_term"),
  title3: getText(confirmation),
  title4: getText("common.notice"),
});

/** Returns the fields of an empty form for a new deposit, which the bank expects with the request for the customer file. */
export const makeOpeningScreenFields = () => ({
  checkDoubleClick: false,
  termCondition: false,
  listImageObject: [],
  listImageObjectSign: [],
  hinhThucDaoHan: [
    getText("open_savings.hinhthucdaohan.type1"),
    getText("open_savings.hinhthucdaohan.type2"),
    getText("open_savings.hinhthucdaohan.type3"),
  ],
  savingObj: [],
  savingObjDK: [],
  savingObjMK: [],
  savingObjQK: [],
});
