import { state } from "../core/state.ts";
import { getClientRequestId } from "../native/requestId.ts";

export type Asker = ReturnType<typeof asker>;

/** Who asks. Some of the bank's functions read it in the request itself, not in its header. */
export function asker() {
  const { customerNo: custNo, customerId: custId } = state.CUSTOMER_INFO;
  const { USERID: userId, USER: userName, DEVICE_ID: deviceId, SESID: sessionId } = state;
  return { custNo, custId, userId, userName, deviceId, sessionId, clientRequestId: String(getClientRequestId()) };
}
