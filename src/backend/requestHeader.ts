import { getClientTime } from "../core/dates.ts";
import { isEmpty } from "../core/values.ts";
import { deviceId, getAppVersion, getChannelCode } from "../native/device.ts";
import { getClientRequestId } from "../native/requestId.ts";
import { systemCode } from "../native/systemCode.ts";
import { callNative, deviceInfo } from "../platform/host.ts";
import { user } from "../session/user.ts";
import { language } from "../texts/texts.ts";
import type { PartialHeader, SignedValues } from "./functions.ts";

/** The header of a request: who asks, from which phone and for which service. */
export type RequestHeader = ReturnType<typeof makeHeader> & { signature?: string };

/** The header's fields that native signs, in the bank's order. Empty ones are left out. */
const SIGNED = [
  ...(["zonedClientTime", "clientRequestId", "deviceId", "userName", "userId", "sessionId", "transId"] as const),
  ...(["providerCode", "sourceType", "categoryCode", "sourceId", "systemCode"] as const),
];

/**
 * Passes a request's header to `done`. With `values`, even an empty list, native first signs the header and these, if it can. If native
 * doesn't answer, `done` never runs.
 */
export function makeSignedHeader(
  fields: PartialHeader | undefined,
  values: SignedValues | undefined,
  done: (header: RequestHeader) => void,
): void {
  const header = makeHeader(fields);
  if (!values) {
    done(header);
    return;
  }
  const own = values.filter((value) => value !== null && value !== undefined && value !== "");
  const signed = [...SIGNED.map((name) => header[name]).filter(Boolean), ...own];
  signByNative(signed, (signature) => done(signature ? { ...header, signature } : header));
}

/**
 * Returns a request's header, without a signature. Uses only those of `fields` that `PartialHeader` names, such as `transId`, but not
 * `productCode`.
 */
export function makeHeader(fields: PartialHeader = {}) {
  const text = (value: unknown) => (value ? String(value) : "");
  return {
    zonedClientTime: String(Date.now()),
    userName: String(isEmpty(fields.userName) ? user().userName : fields.userName),
    sessionId: user().sessionId,
    clientRequestId: String(fields.clientRequestId || getClientRequestId()),
    deviceId: deviceId(),
    providerCode: text(fields.providerCode),
    sourceType: text(fields.sourceType),
    sourceValue: text(fields.sourceValue),
    sourceId: text(fields.sourceId),
    categoryCode: text(fields.categoryCode),
    systemCode: systemCode(),
    channelCode: getChannelCode(),
    clientTime: getClientTime(),
    custId: user().custId,
    custNo: user().custNo,
    transId: text(fields.transId),
    userId: user().id,
    ip: "127.1.1.1",
    appVersion: getAppVersion(),
    platform: deviceInfo()?.platform,
    platformVersion: deviceInfo()?.version,
    language: language(),
  };
}

/** Has native sign the list `values`, joined by "|". `done` gets the signature, or "" if that fails. It never runs if native is silent. */
export function signByNative(values: unknown, done: (signature: string) => void): void {
  const answered = (signature?: unknown) => done(typeof signature === "string" ? signature : "");
  if (Array.isArray(values)) callNative("AppPlugin", "sign", [values.join("|")], answered, () => answered());
  else answered();
}
