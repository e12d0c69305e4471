import { isString } from "../core/values.ts";
import { callNative } from "../platform/host.ts";

/** Gets how far the customer has come with the soft-token app, as a letter of the bank's. Doesn't run if native can't tell. */
type OnStatus = (status: string) => void;

/** Has native register the customer for the soft-token app. */
export const registerSoftToken = (done: OnStatus): void => ask("registerSoftOTP", done);
/** Has native activate the soft-token app. */
export const activateSoftToken = (done: OnStatus): void => ask("activeSoftOTP", done);

const ask = (action: "registerSoftOTP" | "activeSoftOTP", done: OnStatus) =>
  callNative("AppPlugin", action, [], (status) => {
    if (isString(status) && status) done(status);
  });
