import { COMPANIES } from "./billers.ts";
import type { Desk, Handlers } from "./desk.ts";
import { part } from "./store.ts";

/** A payee in a customer's transaction book. */
export interface Payee {
  categoryCode: string;
  providerCode: string;
  inputValue: string;
  billType: string;
  /** "S" saved, "RD" with a reminder, "SO" with a standing order. */
  saveStatus: string;
}

export const payeesOf = part<Payee[]>(() => [
  { categoryCode: "D_PAYBILL_ELECTRIC", providerCode: "DLSH", inputValue: "PD0100234567", billType: "M", saveStatus: "S" },
  { categoryCode: "D_PAYBILL_POSTPAID", providerCode: "MBHX", inputValue: "0905112238", billType: "M", saveStatus: "RD" },
  { categoryCode: "D_PAYBILL_TELECOM", providerCode: "VTLBILLING", inputValue: "0243812356", billType: "O", saveStatus: "S" },
  { categoryCode: "D_PAYBILL_TRAIN_TICKET", providerCode: "DSTN", inputValue: "tn-88e7", billType: "A", saveStatus: "S" },
  { categoryCode: "D_PAYBILL_SECURITIES", providerCode: "CKVN", inputValue: "008C112233", billType: "", saveStatus: "S" },
]);

const favouritesOf = part(() => new Set<string>());

export const payees: Handlers<"checkExistStandingOrder" | "addFavouriteProduct" | "updateProductRecently"> = {
  checkExistStandingOrder({ productCode, inputValue }, desk) {
    const saved = find(desk, productCode, inputValue)?.saveStatus;
    return { saveStatus: saved === "SO" ? "C_SO" : saved === "RD" ? "C_RD" : "P_SO" };
  },

  addFavouriteProduct({ favouriteProduct }, desk) {
    desk.checkSignature();
    favouritesOf(desk.store).add(favouriteProduct.providerCode);
    return {};
  },

  updateProductRecently({ header, providerCode, inputValue, billType, saveStatus }, desk) {
    const known = find(desk, providerCode, inputValue);
    if (known) known.saveStatus = saveStatus;
    else payeesOf(desk.store).push({ categoryCode: header.categoryCode, providerCode, inputValue, billType, saveStatus });
    return {};
  },
};

export const isInBook = (desk: Desk, providerCode: string, inputValue: string): boolean =>
  Boolean(find(desk, providerCode, inputValue));

const find = (desk: Desk, providerCode: string, inputValue: string) =>
  payeesOf(desk.store).find((one) => one.providerCode === providerCode && one.inputValue === inputValue);

/** The book's entry as native's picker hands it over. Names come from the bank's own list, whatever they were saved under. */
export const bookEntry = ({ providerCode, inputValue, billType }: Payee) => {
  const company = COMPANIES.find((one) => one.providerCode === providerCode);
  return { providerCode, providerName: company?.providerName, inputValue, billType, addFavourite: company?.addFavourite };
};
