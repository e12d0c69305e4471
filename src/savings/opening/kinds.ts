import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";

/** What the bank calls the deposit that a category opens, and what its pages are called. */
export interface Kind {
  typeSavings?: string;
  accountType?: string;
  savingsCreateType: string;
  productCode?: string;
  isNewFunction?: boolean;
  /** Of the form; then of its terms, the confirmation and the receipt. */
  title1?: string;
  title2?: string;
  title3?: string;
  title4?: string;
}

/** A category that isn't known leaves it to the bank. */
export function kindOf(categoryCode: string): Kind {
  if (categoryCode.includes("D_SAVINGS_REGULAR")) {
    const titles = titled("bankService.savings.TermDeposit", "title.Savings.createSavingsPages");
    return { typeSavings: "TKT", accountType: "TKT", savingsCreateType: "ST", productCode: "CREATE_SAVINGS", ...titles };
  }
  if (categoryCode === "D_SAVINGS_TOPUP") {
    const kind = { typeSavings: "TKGG", accountType: "TKGG", savingsCreateType: "GG", productCode: "CREATE_SAVINGS_PART" };
    return { ...kind, isNewFunction: true, ...titled("topup.open.title_page1", "topup.open.title_page2") };
  }
  return { savingsCreateType: "" };
}

const titled = (form: TextKey, confirmation: TextKey) => ({
  title1: getText(form),
  title2: getText("b.select_term"),
  title3: getText(confirmation),
  title4: getText("common.notice"),
});

/** What the form holds before anything is filled in. The bank is sent it with the question about the customer's file. */
export const emptyState = () => ({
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
