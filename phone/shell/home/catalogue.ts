import type { Phone } from "../../phone.ts";
import { pickFrom } from "../layers/lists.ts";
import { type Part, record } from "../plugin.ts";
import { openService } from "./openPage.ts";
import { SERVICES } from "./services.ts";

/** Native knows every service: it finds them for the user, and hands the list to the page. */
export const catalogue = (phone: Phone) =>
  ({
    AppPlugin: {
      openNativePage: ([page]) => (page === "nav-search" ? searchServices(phone) : undefined),
      getProducts: () => products(phone),
      openProviderSelection: () =>
        pickFrom(phone, [], {
          title: phone.say("Nhà cung cấp", "Providers"),
          empty: phone.say("Không có dữ liệu", "Nothing here"),
        }),
    },
  }) satisfies Part;

export async function searchServices(phone: Phone): Promise<void> {
  const rows = SERVICES.flatMap((group) =>
    group.services.map((service) => ({ title: phone.say(service.vi, service.en), desc: phone.say(group.vi, group.en), service })),
  );
  const title = phone.say("Tìm dịch vụ", "Find a service");
  const picked = await pickFrom(phone, rows, {
    title,
    search: title,
    empty: phone.say("Không tìm thấy dịch vụ", "No such service"),
  });
  if (picked) openService(phone, picked.service);
}

/** Native has the list from the bank, and asks for it without anybody signed in. */
async function products(phone: Phone): Promise<object[]> {
  const envelope = { body: { header: { language: phone.language, sessionId: "" } } };
  return record(await phone.bank.ask("getListProduct", envelope)).categories as object[];
}
