import type { RequestHeader } from "../../src/backend/requestHeader.ts";

const KEY = "a key that only this phone and its bank share";

/** Returns the signature of a text, which is always the same for the same text. */
export function sign(text: string): string {
  let hash = 0x811c9dc5;
  for (const character of KEY + text) hash = Math.imul(hash ^ (character.codePointAt(0) ?? 0), 0x01000193);
  return (hash >>> 0).toString(16).padStart(8, "0");
}

/** Returns the text that native signs for a request: the header's fields in the bank's order, then the values. Empty ones are left out. */
export function makeSignedText(header: Partial<RequestHeader>, values: unknown[]): string {
  const { zonedClientTime, clientRequestId, deviceId, userName, userId, sessionId, transId } = header;
  const { providerCode, sourceType, categoryCode, sourceId, systemCode } = header;
  const session = [zonedClientTime, clientRequestId, deviceId, userName, userId, sessionId, transId];
  const payment = [providerCode, sourceType, categoryCode, sourceId, systemCode];
  return [...session, ...payment, ...values].filter((value) => value !== "" && value !== undefined && value !== null).join("|");
}
