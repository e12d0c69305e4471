import { deviceId } from "../native/device.ts";
import { getClientRequestId } from "../native/requestId.ts";
import { user } from "../session/user.ts";

export type CustomerFields = ReturnType<typeof makeCustomerFields>;
export type UserFields = ReturnType<typeof makeUserFields>;

/** Returns fields on the customer, their session and their device, for functions of the bank that need them outside the header too. */
export function makeCustomerFields() {
  const { customerNo: custNo, customerId: custId } = user().customer;
  return { custNo, custId, ...makeUserFields() };
}

/**
 * Returns fields on the customer, their session and their device, for functions of the bank that need them outside the header too. Leaves
 * out `custNo` and `custId`, which `makeCustomerFields` includes.
 */
export function makeUserFields() {
  const { id: userId, userName, sessionId } = user();
  return { userId, userName, deviceId: deviceId(), sessionId, clientRequestId: String(getClientRequestId()) };
}
