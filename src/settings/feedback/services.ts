import { openListFromBank } from "../../backend/bankList.ts";
import { fetchCachedList } from "../../backend/cachedList.ts";
import { openListView } from "../../native/pickers.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText, say } from "../../texts/texts.ts";
import { type FeedbackForm, PAGE } from "./form.ts";
import type { ServiceGroup } from "./functions.ts";

/** The code of the group that contains all others and can't be chosen. */
const ROOT = "DYNAMIC_PRODUCT_ROOT";

/** Opens the list of service groups, from which the customer picks the one that their feedback is about. */
export function pickServiceGroup(form: FeedbackForm): void {
  const { visit } = form;
  fetchCachedList(
    visit,
    {
      key: { parCode: "SEND_OPINION", parName: "getProduct" },
      fn: "getListProductCategoryByLevel",
      request: {},
      readItems: ({ productCategoryList }) => productCategoryList,
      requiredField: "categoryCode",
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
        visit.unlessLeft((group) => {
          if (group.categoryCode !== form.group?.categoryCode) {
            form.services = {};
            form.service = undefined;
          }
          form.group = group;
          showPickedService(form);
        }),
      );
    },
  );
}

/** Opens the list of services, from which the customer picks the one that the feedback is about. Without a group, only shows a message. */
export function pickService(form: FeedbackForm): void {
  const { visit, group, services } = form;
  if (!group?.categoryCode) return popUp(say("Nhóm dịch vụ không được để trống", "Please choose a service group first"));
  openListFromBank(
    visit,
    {
      fn: "getAllProvider",
      request: { header: { categoryCode: group.categoryCode } },
      readItems: ({ providerList }) => providerList,
      makeRow: ({ providerName, description }) => ({ title: providerName, desc: description }),
      title: say("Danh sách dịch vụ", "Services"),
      placeholder: getText("auto_payment.search_service_holder"),
      emptyText: say("Nhóm này chưa có dịch vụ.", "This group has no services yet."),
      cache: services,
    },
    (service) => {
      form.service = service;
      showPickedService(form);
    },
  );
}

/** Writes the picked service group and service on the feedback page. If one isn't picked, its line is empty. */
export function showPickedService({ group, service }: FeedbackForm): void {
  writeValue(`#${PAGE}_groupName`, group?.categoryName);
  writeValue(`#${PAGE}_serviceName`, service?.providerName);
}
