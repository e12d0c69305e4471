import { afterPayment } from "../../backend/result.ts";
import { ownValue } from "../../core/values.ts";
import { noteMistake } from "../../platform/door.ts";
import { updateUnreadCounts } from "../list/list.ts";
import { moneyRequestButton, PUSH_KINDS } from "./kinds.ts";
import { makePush, type Push, readPush, showPush } from "./message.ts";
import { needsNewerApp, showUpdateRequest } from "./update.ts";

/**
 * Shows a push that native hands over, alone or as the second of two values, and updates the counts of unread notices. While the customer
 * pays, the push waits. Nothing of it may be logged.
 */
export function receivePush(...given: unknown[]): void {
  if (given.length === 0) return;
  updateUnreadCounts();
  const push = readPush(given.length === 2 ? given[1] : given[0]);
  if (push) afterPayment(() => showByKind(push));
  else noteMistake("pushNotificationReceived was given no {payload: {title, message, payload}}");
}

/** Shows a push that is given as its content, title and message. While the customer pays, it waits. */
export function receivePushContent(content: unknown, title?: unknown, message?: unknown): void {
  const push = makePush(content, title, message);
  if (push) afterPayment(() => showByKind(push));
}

/** Shows a push in the way of its kind, with a button to what it is about if that has a screen. */
function showByKind(push: Push): void {
  const category = push.about("productCategoryCode");
  if (category === "YCT") return showPush(push, moneyRequestButton(push));
  // Requests for a payment have no screen yet
  if (category === "RP") return showPush(push);
  if (needsNewerApp(push)) return showUpdateRequest(push);
  const open = ownValue(PUSH_KINDS, push.about("source"));
  if (open) open(push);
  else showPush(push);
}
