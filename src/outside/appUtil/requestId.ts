import { isEmptyObj } from "../../core/values.ts";
import { generateUUID, getClientRequestId } from "../../native/requestId.ts";
import { callNative } from "../../platform/host.ts";

/** The number under which a payment keeps its bill query. */
export const generateRequestId = (): number => generateUUID(99_999_999, 11_111_111);

export function getClientRequestIdFromNative(done: (id: unknown) => void): void {
  callNative("AdapterPlugin", "generateClientRequestId", [], (id) => done(isEmptyObj(id) ? getClientRequestId() : id));
}
