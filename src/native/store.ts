import { isObject } from "../core/values.ts";

const JSON_MARK = "json://";

type Kept = Pick<Storage, "getItem" | "setItem" | "removeItem">;

/** Android's web view has no storage unless its shell turns that on: what is kept then lasts as long as the page. */
function storageOr(kept: Kept | null): Kept {
  if (kept) return kept;
  const held = new Map<string, string>();
  return {
    getItem: (key) => held.get(key) ?? null,
    setItem: (key, value) => void held.set(key, value),
    removeItem: (key) => void held.delete(key),
  };
}

// Until the app is closed

const session = storageOr(window.sessionStorage);

/** Keeps a value. An empty one, 0 and false are not kept and leave the earlier value. */
export function setSession(key: string, value: unknown): void {
  if (key && value) session.setItem(key, isObject(value) ? JSON_MARK + JSON.stringify(value) : String(value));
}

export function getSession(key: string, defaultValue?: unknown): unknown {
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

export function removeSession(key: string): void {
  if (key) session.removeItem(key);
}

// Over restarts of the app

const preferences = storageOr(window.localStorage);

export function setAppPreference(key: string, value: unknown): void {
  if (key) preferences.setItem(key, String(value));
}

export function getAppPreference<D = undefined>(key: string, defaultValue?: D): string | D {
  return (key && preferences.getItem(key)) || (defaultValue as D);
}
