import type { Phone } from "../../phone.ts";
import { openNotice } from "../layers/dialogs.ts";
import { type ServiceTile, serviceOf } from "./services.ts";

const LONGEST_WAIT = 1500;

/** Opens the page of a service, as a tap on its tile does. */
export const openService = (phone: Phone, service: ServiceTile) =>
  service.opens
    ? openPage(phone, service.opens)
    : openPage(phone, "RouteHelper.redirect", JSON.stringify(serviceOf(service, phone.language)));

/**
 * Calls a function of the page that opens a screen. The page only logs a call for which it has no module, so if nothing appears
 * for a while, native says that the service has no screens.
 */
export function openPage(phone: Phone, entry: string, ...params: unknown[]): void {
  const changed = () => {
    stop();
    phone.screen.removeEventListener("screenchange", changed);
  };
  const stop = phone.later(LONGEST_WAIT, () => {
    changed();
    openNotice(
      phone,
      phone.say("Thông báo", "Notice"),
      phone.say("Chưa có màn hình cho dịch vụ này.", "This service has no screens yet."),
    );
  });
  phone.screen.addEventListener("screenchange", changed);
  phone.call(entry, ...params);
}
