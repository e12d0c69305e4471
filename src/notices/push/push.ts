import { afterPayment } from "../../backend/result.ts";
import { entryOf } from "../../core/values.ts";
import { noteMistake } from "../../platform/door.ts";
import { countAlertNews } from "../list/list.ts";
import { KINDS, moneyRequest } from "./kinds.ts";
import { makePush, type Push, readPush, showPush } from "./message.ts";
import { isTooNew, offerUpdate } from "./update.ts";

/** Native hands over a push: alone, or as the second of two values. It is written down nowhere. */
export function pushNotificationReceived(...given: unknown[]): void {
  if (given.length === 0) return;
  countAlertNews();
  const push = readPush(given.length === 2 ? given[1] : given[0]);
  if (push) afterPayment(() => route(push));
  else noteMistake("pushNotificationReceived was given no {payload: {title, message, payload}}");
}

/** The same for its content alone. */
export function pushAction(content: unknown, title?: unknown, message?: unknown): void {
  const push = makePush(content, title, message);
  if (push) afterPayment(() => route(push));
}

function route(push: Push): void {
  const category = push.about("productCategoryCode");
  if (category === "YCT") return showPush(push, moneyRequest(push));
  // Requests for a payment have no screen yet
  if (category === "RP") return showPush(push);
  if (isTooNew(push)) return offerUpdate(push);
  const open = entryOf(KINDS, push.about("source"));
  if (open) open(push);
  else showPush(push);
}
