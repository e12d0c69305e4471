import { MINUTE_USER_TIMEOUT } from "../core/constants.ts";
import { state } from "../core/state.ts";
import { isObject, isString } from "../core/values.ts";

const JSON_MARK = "json://";

// Until the app is closed

/** Keeps a value. An empty one, 0 and false are not kept and leave the earlier value. */
export function setSession(key: string, value: unknown): void {
  if (key && value) sessionStorage.setItem(key, isObject(value) ? JSON_MARK + JSON.stringify(value) : String(value));
}

export function getSession(key: string, defaultValue?: unknown): unknown {
  const stored = key && sessionStorage.getItem(key);
  if (!stored) return defaultValue;
  if (!stored.startsWith(JSON_MARK)) return stored;
  const json = stored.slice(JSON_MARK.length);
  try {
    return JSON.parse(json);
  } catch {
    return json;
  }
}

export function removeSession(key: string): void {
  if (key) sessionStorage.removeItem(key);
}

/** Copies of native's configuration values. */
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

// Over restarts of the app

export function setAppPreference(key: string, value: unknown): void {
  if (key) localStorage.setItem(key, String(value));
}

export function getAppPreference<D = undefined>(key: string, defaultValue?: D): string | D {
  return (key && localStorage.getItem(key)) || (defaultValue as D);
}

// The user's activity. Sessions end at the back end; nothing here signs anybody out.

export function beginExpirySessionUser(): void {
  for (const event of ["touchstart", "click"]) document.body.addEventListener(event, resetTimeOutUser, { passive: true });
}

export function endExpirySessionUser(): void {
  for (const event of ["touchstart", "click"]) document.body.removeEventListener(event, resetTimeOutUser);
}

function resetTimeOutUser(): void {
  // The place for a timer, should the bank want one in the app
}

export function increaseSessionUser(): void {
  state.date_future = addMinutes(MINUTE_USER_TIMEOUT);
}

const addMinutes = (minutes: number): Date => new Date(Date.now() + minutes * 60_000);
