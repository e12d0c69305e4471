import type { NewsKind } from "../../bank/notices/news.ts";
import type { Phone } from "../../phone.ts";
import { findLastCustomer } from "./login.ts";

/** Adds a notice for the customer who is or was last signed in, and sends the page its push message. `kind` must be in `NEWS_WITH_PUSH`. */
export function sendPush(phone: Phone, kind: NewsKind): void {
  const customer = phone.customer ?? findLastCustomer(phone);
  if (!customer) return;
  const message = phone.bank.addNotice(customer, kind, phone.say);
  phone.callPage("pushNotification.pushNotificationReceived", JSON.stringify({ payload: JSON.stringify(message) }));
}
