import { getClientTime } from "../core/dates.ts";
import { isEmptyObj } from "../core/values.ts";
import { deviceId, getAppVersion, getChannelCode } from "../native/device.ts";
import { getClientRequestId } from "../native/requestId.ts";
import { systemCode } from "../native/systemCode.ts";
import { callNative, deviceFacts } from "../platform/host.ts";
import { user } from "../session/user.ts";
import { language } from "../texts/texts.ts";
import type { PartialHeader, SignedValues } from "./functions.ts";

/** The header of every request: who asks, from where and about what. */
export type RequestHeader = ReturnType<typeof makeHeader> & { signature?: string };

/** The header's fields that native signs, in the bank's order. Empty ones are left out. */
const SIGNED = [
  ...(["zonedClientTime", "clientRequestId", "deviceId", "userName", "userId", "sessionId", "transId"] as const),
  ...(["providerCode", "sourceType", "categoryCode", "sourceId", "systemCode"] as const),
];

/** Makes a request's complete header. If `values` are given, native signs header and values; when it can't, the signature is missing. */
export function makeSignedHeader(
  data: PartialHeader | undefined,
  values: SignedValues | undefined,
  callback: (header: RequestHeader) => void,
): void {
  const header = makeHeader(data);
  if (!values) {
    callback(header);
    return;
  }
  const own = values.filter((value) => value !== null && value !== undefined && value !== "");
  const signed = [...SIGNED.map((name) => header[name]).filter(Boolean), ...own];
  signByNative(signed, (text) => callback(text ? { ...header, signature: text } : header));
}

/** Returns a request's complete header, unsigned. */
export function makeHeader(data: PartialHeader = {}) {
  const text = (value: unknown) => (value ? String(value) : "");
  return {
    zonedClientTime: String(Date.now()),
    userName: String(isEmptyObj(data.userName) ? user().name : data.userName),
    sessionId: user().sessionId,
    clientRequestId: String(data.clientRequestId || getClientRequestId()),
    deviceId: deviceId(),
    providerCode: text(data.providerCode),
    sourceType: text(data.sourceType),
    sourceValue: text(data.sourceValue),
    sourceId: text(data.sourceId),
    categoryCode: text(data.categoryCode),
    systemCode: systemCode(),
    channelCode: getChannelCode(),
    clientTime: getClientTime(),
    custId: user().custId,
    custNo: user().custNo,
    transId: text(data.transId),
    userId: user().id,
    ip: "127.1.1.1",
    appVersion: getAppVersion(),
    platform: deviceFacts()?.platform,
    platformVersion: deviceFacts()?.version,
    language: language(),
  };
}

/** Has native sign the values. The callback gets "" when it can't. */
export function signByNative(array: unknown, callback: (signature: string) => void): void {
  const answered = (signature?: unknown) => callback(typeof signature === "string" ? signature : "");
  if (Array.isArray(array)) callNative("AppPlugin", "sign", [array.join("|")], answered, () => answered());
  else answered();
}
