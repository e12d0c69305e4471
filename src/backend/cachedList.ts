import { isArray, isObject, type OneOrMany, toArray, tryParseJSON } from "../core/values.ts";
import type { ConfigKey, ConfigSetting } from "../native/actions.ts";
import { fetchConfigSetting, storeConfigSetting } from "../native/storedData.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { language } from "../texts/texts.ts";
import type { Answer, BankRequest, FunctionName } from "./functions.ts";
import type { Visit } from "./visit.ts";

export interface CachedList<F extends FunctionName, T extends object> {
  key: ConfigKey;
  fn: F;
  request: BankRequest<F>;
  readItems(answer: Answer<F>): OneOrMany<T> | undefined;
  /** A field that every item has. A stored value whose items lack it is ignored. */
  requiredField: keyof T;
}

/** The setting that says whether the cached lists are outdated. They are if it is "Y" or missing. Storing a list sets it to "N". */
const RELOAD = { parCode: "RELOAD_DATA", parName: "autoPayment" };

/**
 * Gets a list of which native stores a copy. If the copy is missing, outdated or without `requiredField`, asks the bank and stores its
 * list. In English, always asks the bank and stores nothing.
 */
export function fetchCachedList<F extends FunctionName, T extends object>(
  visit: Visit,
  { key, fn, request, readItems, requiredField }: CachedList<F, T>,
  done: (list: T[]) => void,
): void {
  const fetchList = () =>
    visit.ask(fn, request, {
      done(answer) {
        const fetched = toArray(readItems(answer));
        if (language() === "vi") {
          storeConfigSetting({ ...key, parValue: JSON.stringify(fetched) });
          storeConfigSetting({ ...RELOAD, parValue: "N" });
        }
        done(fetched);
      },
    });
  // Native stores only the Vietnamese list
  if (language() === "en") return fetchList();
  const end = startWaiting();
  const choose = visit.unlessLeft((stored: ConfigSetting | null, reload: ConfigSetting | null) => {
    const list = tryParseJSON(stored?.parValue);
    const isList = isArray(list) && list.length > 0 && list.every((item) => isObject(item) && item[requiredField as string]);
    if (isList && reload?.parValue && reload.parValue !== "Y") done(list as T[]);
    else fetchList();
  });
  fetchConfigSetting(key, (stored) =>
    fetchConfigSetting(RELOAD, (reload) => {
      end();
      choose(stored, reload);
    }),
  );
}
