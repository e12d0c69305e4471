import { SERVICES } from "../../shell/home/services.ts";
import type { Handlers } from "../desk.ts";

const codeOf = (group: number) => `GROUP_${group + 1}`;

export const feedback: Handlers<"getListProductCategoryByLevel" | "getAllProvider" | "addFeedbackProcess"> = {
  getListProductCategoryByLevel: (_, { say }) => ({
    productCategoryList: [
      { categoryCode: "DYNAMIC_PRODUCT_ROOT", categoryName: say("Tất cả", "All"), isDisplay: "Y" },
      ...SERVICES.map(({ vi, en, services }, i) => ({
        categoryCode: codeOf(i),
        categoryName: say(vi, en),
        icon: `ic/${services[0]?.icon}.svg`,
        isDisplay: "Y",
      })),
      { categoryCode: "STAFF", categoryName: say("Nội bộ", "Staff"), isDisplay: "N" },
    ],
  }),

  getAllProvider: ({ header }, { say }) => ({
    providerList: SERVICES.filter((_, i) => codeOf(i) === header.categoryCode).flatMap(({ services }) =>
      services.map(({ vi, en, categoryCode }) => ({
        providerCode: categoryCode,
        providerName: say(vi, en),
        providerType: categoryCode,
      })),
    ),
  }),

  addFeedbackProcess(_, desk) {
    desk.checkSignature();
    return {};
  },
};
