import { isObject } from "../core/values.ts";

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

// Over restarts of the app

export function setAppPreference(key: string, value: unknown): void {
  if (key) localStorage.setItem(key, String(value));
}

export function getAppPreference<D = undefined>(key: string, defaultValue?: D): string | D {
  return (key && localStorage.getItem(key)) || (defaultValue as D);
}
