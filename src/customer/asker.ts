import { deviceId } from "../native/device.ts";
import { getClientRequestId } from "../native/requestId.ts";
import { user } from "../session/user.ts";

export type CustomerFields = ReturnType<typeof makeCustomerFields>;
export type UserFields = ReturnType<typeof makeUserFields>;

/**
 * Returns the fields that name the customer, their session and the phone. Some of the bank's functions read them in the request itself, not
 * in its header.
 */
export function makeCustomerFields() {
  const { customerNo: custNo, customerId: custId } = user().customer;
  return { custNo, custId, ...makeUserFields() };
}

/** Returns the fields that name the signed-in user, their session and the phone, without the customer's numbers. */
export function makeUserFields() {
  const { id: userId, name: userName, sessionId } = user();
  return { userId, userName, deviceId: deviceId(), sessionId, clientRequestId: String(getClientRequestId()) };
}
