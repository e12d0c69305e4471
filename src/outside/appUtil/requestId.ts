import { isEmpty } from "../../core/values.ts";
import { getClientRequestId, makeRandomNumber } from "../../native/requestId.ts";
import { callNative } from "../../platform/host.ts";

/** Returns a random number of eight digits that connects a payment with its bill query. */
export const generateRequestId = (): number => makeRandomNumber(99_999_999, 11_111_111);

/** Runs `done` with a request id from native, or with the app's own if native answers without one. If native fails, `done` never runs. */
export function getClientRequestIdFromNative(done: (id: unknown) => void): void {
  callNative("AdapterPlugin", "generateClientRequestId", [], (id) => done(isEmpty(id) ? getClientRequestId() : id));
}
