import { isString } from "../core/values.ts";
import { callNative } from "../platform/host.ts";

/** How far the customer has come with the bank's soft-token app, in the bank's own letter. Silent when native can't say. */
type Told = (status: string) => void;

export const registerSoftToken = (done: Told): void => ask("registerSoftOTP", done);
export const activateSoftToken = (done: Told): void => ask("activeSoftOTP", done);

const ask = (action: "registerSoftOTP" | "activeSoftOTP", done: Told) =>
  callNative("AppPlugin", action, [], (status) => {
    if (isString(status) && status) done(status);
  });
