import { fetchCachedList } from "../../backend/cachedList.ts";
import { pickFromList } from "../../backend/listPick.ts";
import { openListView } from "../../native/pickers.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Feedback, PAGE } from "./feedback.ts";
import type { ServiceGroup } from "./functions.ts";

/** The code of the category above all groups, which can't be chosen. */
const ROOT = "DYNAMIC_PRODUCT_ROOT";

/** Lets the customer pick the service group that their feedback is about. A service picked before stays, even one of another group. */
export function pickServiceGroup(feedback: Feedback): void {
  const { visit } = feedback;
  fetchCachedList(
    visit,
    {
      key: { parCode: "SEND_OPINION", parName: "getProduct" },
      fn: "getListProductCategoryByLevel",
      request: {},
      items: ({ productCategoryList }) => productCategoryList,
      code: "categoryCode",
    },
    (groups: ServiceGroup[]) => {
      const data = groups
        .filter(({ isDisplay, categoryCode }) => isDisplay === "Y" && categoryCode !== ROOT)
        .map((group) => ({
          ...group,
          title: group.categoryName ?? "",
          icon: group.icon ?? "",
          desc: group.description ?? "",
          parentId: null,
        }));
      const title = say("Danh sách nhóm dịch vụ", "Service groups");
      const list = { title, isSearchable: true, placeholder: getText("auto_payment.search_service_holder_group"), data };
      openListView(
        list,
        visit.here((group) => {
          if (group.categoryCode !== feedback.group?.categoryCode) feedback.services = {};
          feedback.group = group;
          showPickedService(feedback);
        }),
      );
    },
  );
}

/** Lets the customer pick the service that their feedback is about, from the group that they have picked. */
export function pickService(feedback: Feedback): void {
  const { visit, group, services } = feedback;
  if (!group?.categoryCode) return popUp(say("Nhóm dịch vụ không được để trống", "Please choose a service group first"));
  pickFromList(
    visit,
    {
      fn: "getAllProvider",
      request: { header: { categoryCode: group.categoryCode } },
      items: ({ providerList }) => providerList,
      row: ({ providerName, description }) => ({ title: providerName, desc: description }),
      title: say("Danh sách dịch vụ", "Services"),
      placeholder: getText("auto_payment.search_service_holder"),
      emptyText: say("Nhóm này chưa có dịch vụ.", "This group has no services yet."),
      cache: services,
    },
    (service) => {
      feedback.service = service;
      showPickedService(feedback);
    },
  );
}

export function showPickedService({ group, service }: Feedback): void {
  setValueElement(`#${PAGE}_groupName`, group?.categoryName);
  setValueElement(`#${PAGE}_serviceName`, service?.providerName);
}
