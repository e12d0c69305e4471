import type { NewsKind } from "../../bank/notices/news.ts";
import type { Phone } from "../../phone.ts";
import { rememberedCustomer } from "./login.ts";

/** Sends the page a push message about something new, for the customer who is signed in or was last. */
export function sendPush(phone: Phone, kind: NewsKind): void {
  const customer = phone.customer ?? rememberedCustomer(phone);
  if (!customer) return;
  const message = phone.bank.addNotice(customer, kind, phone.say);
  phone.call("pushNotification.pushNotificationReceived", JSON.stringify({ payload: JSON.stringify(message) }));
}
