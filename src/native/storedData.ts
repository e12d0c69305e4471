import { readAnswer } from "../core/answer.ts";
import { log } from "../core/log.ts";
import { isArray, isEmpty, isFunction } from "../core/values.ts";
import { callNative } from "../platform/host.ts";
import type { ConfigKey, ConfigSetting } from "./actions.ts";
import { isAndroid } from "./device.ts";
import { askWithTimeLimit } from "./timeLimit.ts";

// What native stores for the app: the bank's configuration, the last customer, favourites

type Done = (answer: unknown) => void;

/** Asks native for the names of the bank's adapters, which take the app's requests. `done` doesn't run if native fails. */
export function fetchAdapterNames(done: Done): void {
  callNative("AppPlugin", "getAdapters", [], unlessEmpty(done));
}

/** In ms: how long a screen waits for a setting. */
const CONFIG_TIMEOUT = 3000;

/** Asks native for a bank setting. `done` gets null if there is none. If native fails or takes 3 s, `failed` or else `done(null)` runs. */
export function fetchConfigSetting(key: ConfigKey, done: (found: ConfigSetting | null) => void, failed = () => done(null)): void {
  const take = (answer: unknown) => {
    if (answer === undefined) return failed();
    const setting = isArray(answer) && answer.length === 1 ? answer[0] : answer;
    done(setting === "NOT_FOUND" ? null : readAnswer(setting as ConfigSetting));
  };
  askWithTimeLimit("AppPlugin", "getMobileConfig", [key], undefined, take, CONFIG_TIMEOUT);
}

/** Has native store a setting of the bank's configuration. `done` runs once it is stored. */
export function storeConfigSetting(setting: ConfigSetting, done?: Done): void {
  callNative("AppPlugin", "setMobileConfig", [setting], unlessEmpty(done));
}

/** Asks native for the user name of the last sign-in. `done` gets null if there is none, or if native doesn't answer within a second. */
export function fetchLastUserName(done: (user: string | null) => void): void {
  askWithTimeLimit("ConfigPlugin", "rememberUser", [], null, (user) => done(isEmpty(user) ? null : String(user)));
}

/**
 * Has native reload its list of favourite providers, then runs `done`. On an iPhone, nothing happens, and `done` never runs. Only
 * `src/outside` passes `params`.
 */
export function reloadFavourites(params?: object, done?: Done): void {
  if (isAndroid()) callNative("AppPlugin", "loadFavourite", [params], (answer) => done?.(isEmpty(answer) ? null : answer));
  else log("Plugins loadFavourite chỉ hỗ trợ trên Android.");
}

/** Returns a callback that passes on every answer that isn't empty. */
const unlessEmpty = (done?: Done) => (answer: unknown) => {
  if (isFunction(done) && !isEmpty(answer)) done(answer);
};
