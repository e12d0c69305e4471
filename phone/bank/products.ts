import { SERVICES } from "../shell/home/services.ts";
import type { Handlers } from "./context.ts";

/** The bank's function for its list of services, with a category for each group of native's home screen. */
export const products: Handlers<"getListProduct"> = {
  getListProduct: (_, context) => ({
    categories: SERVICES.flatMap(({ vi, en, services }, group) => {
      const parentId = 100 * (group + 1);
      const name = context.say(vi, en);
      const icon = `ic/${services[0]?.icon}.svg`;
      return [
        {
          categoryId: parentId,
          parentId: 1,
          categoryName: name,
          categoryShortName: name,
          icon,
          uiType: "UIPay_Grid",
          orderNo: group,
        },
        ...services
          .filter(({ uiType }) => uiType)
          .map((service, orderNo) => ({
            categoryId: parentId + orderNo + 1,
            parentId,
            categoryCode: service.categoryCode,
            categoryName: context.say(service.vi, service.en),
            icon: `ic/${service.icon}.svg`,
            uiType: service.uiType,
            orderNo,
          })),
      ];
    }),
  }),
};
