import type { Phone } from "../../phone.ts";
import { openNotice } from "../layers/dialogs.ts";
import { makeService, type ServiceTile } from "./services.ts";

const LONGEST_WAIT = 1500;

/** Opens a service's page, as a tap on its tile does. */
export const openService = (phone: Phone, service: ServiceTile) =>
  service.opens
    ? openPage(phone, service.opens)
    : openPage(phone, "RouteHelper.redirect", JSON.stringify(makeService(service, phone.language)));

/**
 * Calls a published function of the page that opens a screen. If nothing has opened after 1.5 seconds, tells the customer that the service
 * has no screens.
 */
export function openPage(phone: Phone, name: string, ...params: unknown[]): void {
  const stopWaiting = () => {
    cancel();
    phone.screen.removeEventListener("screenchange", stopWaiting);
  };
  const cancel = phone.later(LONGEST_WAIT, () => {
    stopWaiting();
    openNotice(
      phone,
      phone.say("Thông báo", "Notice"),
      phone.say("Chưa có màn hình cho dịch vụ này.", "This service has no screens yet."),
    );
  });
  phone.screen.addEventListener("screenchange", stopWaiting);
  phone.callPage(name, ...params);
}
