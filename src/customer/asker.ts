import { deviceId } from "../native/device.ts";
import { getClientRequestId } from "../native/requestId.ts";
import { user } from "../session/user.ts";

export type Asker = ReturnType<typeof asker>;

/** Who asks. Some of the bank's functions read it in the request itself, not in its header. */
export function asker() {
  const { id: userId, name: userName, sessionId, customer } = user();
  const { customerNo: custNo, customerId: custId } = customer;
  return { custNo, custId, userId, userName, deviceId: deviceId(), sessionId, clientRequestId: String(getClientRequestId()) };
}
