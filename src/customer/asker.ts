import { deviceId } from "../native/device.ts";
import { getClientRequestId } from "../native/requestId.ts";
import { user } from "../session/user.ts";

export type Asker = ReturnType<typeof asker>;
export type AskingUser = ReturnType<typeof askingUser>;

/** Who asks. Some of the bank's functions read it in the request itself, not in its header. */
export function asker() {
  const { customerNo: custNo, customerId: custId } = user().customer;
  return { custNo, custId, ...askingUser() };
}

/** The same without the customer's numbers. */
export function askingUser() {
  const { id: userId, name: userName, sessionId } = user();
  return { userId, userName, deviceId: deviceId(), sessionId, clientRequestId: String(getClientRequestId()) };
}
