import type { Phone } from "../../phone.ts";
import { tell } from "../layers/dialogs.ts";
import { entryOf, type Service } from "./services.ts";

const PATIENCE = 1500;

export const openService = (phone: Phone, service: Service) =>
  service.opens
    ? openPage(phone, service.opens)
    : openPage(phone, "RouteHelper.redirect", JSON.stringify(entryOf(service, phone.language)));

/**
 * Calls an entry of the page that is to bring something onto the screen. The page only logs a call that leads to a module
 * it doesn't have, so when nothing has come after a while, the phone says that there is nothing.
 */
export function openPage(phone: Phone, entry: string, ...params: unknown[]): void {
  const came = () => {
    stop();
    phone.screen.removeEventListener("stir", came);
  };
  const stop = phone.later(PATIENCE, () => {
    came();
    tell(
      phone,
      phone.say("Thông báo", "Notice"),
      phone.say("Chưa có màn hình cho dịch vụ này.", "This service has no screens yet."),
    );
  });
  phone.screen.addEventListener("stir", came);
  phone.call(entry, ...params);
}
