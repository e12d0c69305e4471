import { whenNotPaying } from "../../backend/result.ts";
import { ownValue } from "../../core/values.ts";
import { logMistake } from "../../platform/door.ts";
import { updateUnreadCounts } from "../list/list.ts";
import { moneyRequestButton, PUSH_KINDS } from "./kinds.ts";
import { makePush, type Push, readPush, showPush } from "./message.ts";
import { needsNewerApp, showUpdateRequest } from "./update.ts";

/**
 * Updates the unread counts and shows a push. During a payment, the push waits until the customer leaves the receipt. The push is the last
 * argument. It must never be logged.
 */
export function receivePush(...args: unknown[]): void {
  if (args.length === 0) return;
  updateUnreadCounts();
  const push = readPush(args.length === 2 ? args[1] : args[0]);
  if (push) whenNotPaying(() => showByKind(push));
  else logMistake("pushNotificationReceived was given no {payload: {title, message, payload}}");
}

/**
 * Shows a push that native passes as separate arguments. During a payment, it waits until the customer leaves the receipt. `content` is a
 * record, perhaps as JSON. Doesn't update the unread counts.
 */
export function receivePushContent(content: unknown, title?: unknown, message?: unknown): void {
  const push = makePush(content, title, message);
  if (push) whenNotPaying(() => showByKind(push));
}

/** Shows a push. If there is a screen for what it is about, a button opens that. */
function showByKind(push: Push): void {
  const category = push.field("productCategoryCode");
  if (category === "YCT") return showPush(push, moneyRequestButton(push));
  // Requests for a payment have no screen yet
  if (category === "RP") return showPush(push);
  if (needsNewerApp(push)) return showUpdateRequest(push);
  const open = ownValue(PUSH_KINDS, push.field("source"));
  if (open) open(push);
  else showPush(push);
}
