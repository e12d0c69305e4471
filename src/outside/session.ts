import { isString } from "../core/values.ts";
import { getSession, removeSession, setSession } from "../native/store.ts";

/** Stores copies of native's configuration values for the session. */
export const AppSession = {
  getMobileConfig: (name: unknown, defaultValue?: unknown) =>
    isString(name) ? getSession(`mb_cfg_${name}`, defaultValue) : defaultValue,
  setMobileConfig(name: unknown, value: unknown): void {
    if (isString(name)) setSession(`mb_cfg_${name}`, value);
  },
  removeMobileConfig(name: unknown): void {
    if (isString(name)) removeSession(`mb_cfg_${name}`);
  },
};
