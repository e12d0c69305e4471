import type { PartialHeader } from "../../backend/functions.ts";
import { makeHeader, signByNative } from "../../backend/requestHeader.ts";
import { getClientRequestIdFromNative } from "../appUtil/requestId.ts";

// Older functions for request headers

/** Returns the header of a request, without the source's id. */
export function getHeader(data?: PartialHeader) {
  const { sourceId: _, ...header } = makeHeader(data);
  return header;
}

/** Makes a request header with a request id from native. The caller doesn't get the header. */
export function getHeader1(data?: PartialHeader): void {
  getClientRequestIdFromNative((clientRequestId) => getHeader({ ...data, clientRequestId: String(clientRequestId) }));
}

/** Makes a request header and runs `callback` with it. With `signature`, native signs the header and these values. */
export function getHeaderSignature1(
  data: PartialHeader | undefined,
  signature: readonly unknown[] | undefined,
  callback: (header: ReturnType<typeof getHeader> & { signature?: string }) => void,
): void {
  const build = (clientRequestId: unknown) => {
    const header = getHeader({ ...data, clientRequestId: String(clientRequestId) });
    if (!signature) return callback(header);
    const { zonedClientTime, userName, sessionId, deviceId, providerCode, sourceType, categoryCode, systemCode } = header;
    const signed = [zonedClientTime, userName, sessionId, header.clientRequestId, deviceId, providerCode, sourceType];
    signByNative([...signed, categoryCode, systemCode, ...signature], (text) =>
      callback(text ? { ...header, signature: text } : header),
    );
  };
  if (data?.clientRequestId) build(data.clientRequestId);
  else getClientRequestIdFromNative(build);
}
