import { isObject } from "../core/values.ts";

const JSON_MARK = "json://";

type TextStorage = Pick<Storage, "getItem" | "setItem" | "removeItem">;

/** Returns the web view's storage, or one that lasts as long as the page. Android's web view has none unless its shell turns it on. */
function storageOrMemory(storage: TextStorage | null): TextStorage {
  if (storage) return storage;
  const values = new Map<string, string>();
  return {
    getItem: (key) => values.get(key) ?? null,
    setItem: (key, value) => void values.set(key, value),
    removeItem: (key) => void values.delete(key),
  };
}

// Lasts until the app is closed

const session = storageOrMemory(window.sessionStorage);

/** Stores a value until the app is closed. Ignores "", 0, false, null and undefined, so that an earlier value stays. */
export function setTemporaryValue(key: string, value: unknown): void {
  if (key && value) session.setItem(key, isObject(value) ? JSON_MARK + JSON.stringify(value) : String(value));
}

/** Returns what `setTemporaryValue` has stored since the app was opened, or `defaultValue`. Numbers and booleans come back as texts. */
export function getTemporaryValue(key: string, defaultValue?: unknown): unknown {
  const stored = key && session.getItem(key);
  if (!stored) return defaultValue;
  if (!stored.startsWith(JSON_MARK)) return stored;
  const json = stored.slice(JSON_MARK.length);
  try {
    return JSON.parse(json);
  } catch {
    return json;
  }
}

export function removeTemporaryValue(key: string): void {
  if (key) session.removeItem(key);
}

// Lasts over restarts of the app

const preferences = storageOrMemory(window.localStorage);

/** Stores a value as text. It stays when the app restarts. */
export function setAppPreference(key: string, value: unknown): void {
  if (key) preferences.setItem(key, String(value));
}

/** Returns the text that `setAppPreference` has stored, or `defaultValue` if there is none or it is "". */
export function getAppPreference<D = undefined>(key: string, defaultValue?: D): string | D {
  return (key && preferences.getItem(key)) || (defaultValue as D);
}
