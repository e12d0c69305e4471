import type { Biller } from "../../../src/book/functions.ts";
import { SERVICES } from "../../shell/home/services.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { COMPANIES } from "../payment/billers.ts";
import { operators } from "../payment/operators.ts";

/** The product code of repayments to the bank's own credit cards. */
export const CARD_REPAYMENT = "PAY_MASTER_CREDIT_CARD";
/** The category of credit cards. */
export const CARDS = "D_PAYBILL_CREDIT_CARD";
/** True if a product code is for repaying a credit card. In older entries the code is part of a longer one. */
export const isCardRepayment = (productCode: string): boolean => productCode.includes(CARD_REPAYMENT);

const FLATS = "D_PAYBILL_APARTMENT";

/** True if the bank can pay a company's bills automatically. */
export const canPayAutomatically = (code: string): boolean =>
  !COMPANIES.find(({ providerCode }) => providerCode === code)?.isPaidOnce;

/** The bank's functions for what can be saved in the transaction book. */
export const bookServices: Handlers<
  "getListProductCategoryByCode" | "getListProductCategory" | "findProductCategoryCode" | "getListProviderStandingOrder"
> = {
  getListProductCategoryByCode: (_, desk) => ({
    productCategoryList: [
      { categoryCode: "D_PAY_BILL", categoryName: desk.say("Thanh toán hóa đơn", "Pay bills") },
      ...groups(desk),
    ],
  }),

  getListProductCategory: (_, desk) => ({ productCategoryList: servicesOf(desk) }),

  findProductCategoryCode({ productCode }, desk) {
    const flats = operators(desk).map((operator) => ({ providerCode: operator.productCode, categories: [FLATS] }));
    const company = [...COMPANIES, ...flats].find(({ providerCode }) => providerCode === productCode);
    const codes = isCardRepayment(productCode) ? [CARDS] : company?.categories;
    const group = [...servicesOf(desk), ...groups(desk)].find(({ categoryCode }) => codes?.includes(categoryCode));
    // Some companies have a page of their own
    const uiType = COMPANIES.find(({ providerCode }) => providerCode === productCode)?.uiType;
    if (group) return { ...group, ...(uiType && { uiType }) };
    throw new Refusal("ZLV-5014", desk.say("Không tìm thấy nhóm dịch vụ.", "There is no such group of services."));
  },

  getListProviderStandingOrder: ({ header }, desk) => ({ providerList: billersOf(header.categoryCode, desk) }),
};

const servicesOf = ({ say }: Desk) =>
  SERVICES.flatMap(({ services }) => services).map(({ categoryCode, vi, en, uiType }) => ({
    categoryCode,
    categoryName: say(vi, en),
    uiType,
  }));

/** Returns the categories whose payees can be saved. */
function groups(desk: Desk) {
  const paid = new Set(COMPANIES.flatMap(({ categories }) => categories));
  const named = servicesOf(desk).filter(({ categoryCode }) => paid.has(categoryCode));
  return [...named, { categoryCode: CARDS, categoryName: desk.say("Thẻ tín dụng", "Credit cards") }];
}

function billersOf(categoryCode: string, { say }: Desk): Biller[] {
  if (categoryCode === CARDS) {
    const providerName = say("Thanh toán thẻ tín dụng Quorvane", "Quorvane credit card repayment");
    return [{ providerCode: CARD_REPAYMENT, providerName, icon: "ic/card.svg", isStandingOrder: "1" }];
  }
  return COMPANIES.filter(({ categories }) => categories.includes(categoryCode)).map(
    ({ providerCode, providerName, billType, icon }) => {
      const isStandingOrder = canPayAutomatically(providerCode) ? "1" : "0";
      return { providerCode, providerName, billType, icon, isStandingOrder };
    },
  );
}
