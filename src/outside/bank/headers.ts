import type { PartialHeader } from "../../backend/functions.ts";
import { askSignature, makeHeader } from "../../backend/requestHeader.ts";
import { getClientRequestIdFromNative } from "../appUtil/requestId.ts";

// The older builders of a request's header

export function getHeader(data?: PartialHeader) {
  const { sourceId: _, ...header } = makeHeader(data);
  return header;
}

export function getHeader1(data?: PartialHeader): void {
  getClientRequestIdFromNative((clientRequestId) => getHeader({ ...data, clientRequestId: String(clientRequestId) }));
}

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
    askSignature([...signed, categoryCode, systemCode, ...signature], (text) =>
      callback(text ? { ...header, signature: text } : header),
    );
  };
  if (data?.clientRequestId) build(data.clientRequestId);
  else getClientRequestIdFromNative(build);
}
