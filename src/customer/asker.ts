import { deviceId } from "../native/device.ts";
import { getClientRequestId } from "../native/requestId.ts";
import { user } from "../session/user.ts";

export type Asker = ReturnType<typeof asker>;
export type AskingUser = ReturnType<typeof askingUser>;

/**
 * Returns the fields that name the customer, their session and the phone. Some of the bank's functions read them in the request itself, not
 * in its header.
 */
export function asker() {
  const { customerNo: custNo, customerId: custId } = user().customer;
  return { custNo, custId, ...askingUser() };
}

/** Returns the fields that name the signed-in user, their session and the phone, without the customer's numbers. */
export function askingUser() {
  const { id: userId, name: userName, sessionId } = user();
  return { userId, userName, deviceId: deviceId(), sessionId, clientRequestId: String(getClientRequestId()) };
}
