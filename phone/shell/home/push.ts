import type { NewsKind } from "../../bank/notices/news.ts";
import type { Phone } from "../../phone.ts";
import { lastCustomer } from "./login.ts";

/** Hands the page a push, in the layers of text in which it comes. It is for whoever has signed in here last. */
export function sendPush(phone: Phone, kind: NewsKind): void {
  const customer = phone.customer ?? lastCustomer(phone);
  if (!customer) return;
  const message = phone.bank.tell(customer, kind, phone.say);
  phone.call("pushNotification.pushNotificationReceived", JSON.stringify({ payload: JSON.stringify(message) }));
}
