import type { Provider } from "../../../src/book/functions.ts";
import { SERVICES } from "../../shell/home/services.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { makeOperators } from "../payment/operators.ts";
import { PROVIDERS } from "../payment/providers.ts";

/** The product code of repayments to the bank's own credit cards. */
export const CARD_REPAYMENT = "PAY_MASTER_CREDIT_CARD";
/** The code of the service group for credit cards. */
export const CARD_GROUP = "D_PAYBILL_CREDIT_CARD";
/** True if a product code means the repayment of a credit card. In older entries the code is part of a longer one. */
export const isCardRepayment = (productCode: string): boolean => productCode.includes(CARD_REPAYMENT);

const FLATS = "D_PAYBILL_APARTMENT";

/** True if the bank can pay a provider's bills automatically. */
export const canPayAutomatically = (code: string): boolean =>
  !PROVIDERS.find(({ providerCode }) => providerCode === code)?.isPaidOnce;

/** The bank's functions for what can be saved in the transaction book. */
export const bookServices: Handlers<
  "getListProductCategoryByCode" | "getListProductCategory" | "findProductCategoryCode" | "getListProviderStandingOrder"
> = {
  getListProductCategoryByCode: (_, context) => ({
    productCategoryList: [
      { categoryCode: "D_PAY_BILL", categoryName: context.say("Thanh toán hóa đơn", "Pay bills") },
      ...serviceGroupsOf(context),
    ],
  }),

  getListProductCategory: (_, context) => ({ productCategoryList: servicesOf(context) }),

  findProductCategoryCode({ productCode }, context) {
    const flats = makeOperators(context).map((operator) => ({ providerCode: operator.productCode, categories: [FLATS] }));
    const provider = [...PROVIDERS, ...flats].find(({ providerCode }) => providerCode === productCode);
    const codes = isCardRepayment(productCode) ? [CARD_GROUP] : provider?.categories;
    const group = [...servicesOf(context), ...serviceGroupsOf(context)].find(({ categoryCode }) => codes?.includes(categoryCode));
    // Some providers have a page of their own
    const uiType = PROVIDERS.find(({ providerCode }) => providerCode === productCode)?.uiType;
    if (group) return { ...group, ...(uiType && { uiType }) };
    throw new Refusal("ZLV-5014", context.say("Không tìm thấy nhóm dịch vụ.", "There is no such group of services."));
  },

  getListProviderStandingOrder: ({ header }, context) => ({ providerList: providersOf(header.categoryCode, context) }),
};

const servicesOf = ({ say }: RequestContext) =>
  SERVICES.flatMap(({ services }) => services).map(({ categoryCode, vi, en, uiType }) => ({
    categoryCode,
    categoryName: say(vi, en),
    uiType,
  }));

/** Returns the service groups whose payees can be saved in the transaction book. */
function serviceGroupsOf(context: RequestContext) {
  const providerCategories = new Set(PROVIDERS.flatMap(({ categories }) => categories));
  const services = servicesOf(context).filter(({ categoryCode }) => providerCategories.has(categoryCode));
  return [...services, { categoryCode: CARD_GROUP, categoryName: context.say("Thẻ tín dụng", "Credit cards") }];
}

function providersOf(categoryCode: string, { say }: RequestContext): Provider[] {
  if (categoryCode === CARD_GROUP) {
    const providerName = say("Thanh toán thẻ tín dụng Quorvane", "Quorvane credit card repayment");
    return [{ providerCode: CARD_REPAYMENT, providerName, icon: "ic/card.svg", isStandingOrder: "1" }];
  }
  return PROVIDERS.filter(({ categories }) => categories.includes(categoryCode)).map(
    ({ providerCode, providerName, billType, icon }) => {
      const isStandingOrder = canPayAutomatically(providerCode) ? "1" : "0";
      return { providerCode, providerName, billType, icon, isStandingOrder };
    },
  );
}
