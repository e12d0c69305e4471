import type { Phone } from "../phone.ts";
import { pickFrom } from "./lists.ts";
import { openService } from "./openPage.ts";
import type { MakePlugins } from "./plugin.ts";
import { SERVICES } from "./services.ts";

export const search: MakePlugins = (phone) => ({
  AppPlugin: { openNativePage: ([page]) => (page === "nav-search" ? searchServices(phone) : undefined) },
});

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
