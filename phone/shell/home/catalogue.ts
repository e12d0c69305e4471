import type { Phone } from "../../phone.ts";
import { openList } from "../layers/lists.ts";
import { asRecord, type ShellPart } from "../plugin.ts";
import { openService } from "./openPage.ts";
import { SERVICES } from "./services.ts";

/** Makes native's actions that search the services and that list them for the page. */
export const makeCatalogueActions = (phone: Phone) =>
  ({
    AppPlugin: {
      openNativePage: ([page]) => (page === "nav-search" ? searchServices(phone) : undefined),
      getProducts: () => fetchServices(phone),
      openProviderSelection: () =>
        openList(phone, [], {
          title: phone.say("Nhà cung cấp", "Providers"),
          empty: phone.say("Không có dữ liệu", "Nothing here"),
        }),
    },
  }) satisfies ShellPart;

/** Opens a list of all services with a search field. When the customer chooses a service, opens that. */
export async function searchServices(phone: Phone): Promise<void> {
  const rows = SERVICES.flatMap((group) =>
    group.services.map((service) => ({ title: phone.say(service.vi, service.en), desc: phone.say(group.vi, group.en), service })),
  );
  const title = phone.say("Tìm dịch vụ", "Find a service");
  const picked = await openList(phone, rows, {
    title,
    search: title,
    empty: phone.say("Không tìm thấy dịch vụ", "No such service"),
  });
  if (picked) openService(phone, picked.service);
}

/** Asks the bank for its list of services, which needs no sign-in. */
async function fetchServices(phone: Phone): Promise<object[]> {
  const envelope = { body: { header: { language: phone.language, sessionId: "" } } };
  return asRecord(await phone.bank.ask("getListProduct", envelope)).categories as object[];
}
