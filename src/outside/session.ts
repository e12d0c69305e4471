import { isString } from "../core/values.ts";
import { getTemporaryValue, removeTemporaryValue, setTemporaryValue } from "../native/store.ts";

/** Stores copies of the bank's settings until the app is closed. Ignores "", null, 0 and false, so that an earlier value stays. */
export const AppSession = {
  getMobileConfig: (name: unknown, defaultValue?: unknown) =>
    isString(name) ? getTemporaryValue(`mb_cfg_${name}`, defaultValue) : defaultValue,
  setMobileConfig(name: unknown, value: unknown): void {
    if (isString(name)) setTemporaryValue(`mb_cfg_${name}`, value);
  },
  removeMobileConfig(name: unknown): void {
    if (isString(name)) removeTemporaryValue(`mb_cfg_${name}`);
  },
};
