import type { RequestHeader } from "../../src/backend/requestHeader.ts";

const KEY = "a key that only this phone and its bank share";

/** Signs a text. The same text always has the same signature, and another text another. */
export function sign(text: string): string {
  let hash = 0x811c9dc5;
  for (const sign of KEY + text) hash = Math.imul(hash ^ (sign.codePointAt(0) ?? 0), 0x01000193);
  return (hash >>> 0).toString(16).padStart(8, "0");
}

/** Returns the text that a request's signature must be for: the header's fields in the bank's order, then the given values. */
export function signedText(header: Partial<RequestHeader>, values: unknown[]): string {
  const { zonedClientTime, clientRequestId, deviceId, userName, userId, sessionId, transId } = header;
  const { providerCode, sourceType, categoryCode, sourceId, systemCode } = header;
  const who = [zonedClientTime, clientRequestId, deviceId, userName, userId, sessionId, transId];
  const what = [providerCode, sourceType, categoryCode, sourceId, systemCode];
  return [...who, ...what, ...values].filter((value) => value !== "" && value !== undefined && value !== null).join("|");
}
