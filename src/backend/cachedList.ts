import { isArray, isObject, type Many, toArrayObject, tryParseJSON } from "../core/values.ts";
import type { ConfigKey, ConfigSetting } from "../native/actions.ts";
import { getMobileConfig, setMobileConfig } from "../native/storedData.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { language } from "../texts/texts.ts";
import type { Answer, BankRequest, FunctionName } from "./functions.ts";
import type { Visit } from "./visit.ts";

export interface CachedList<F extends FunctionName, T extends object> {
  /** The key under which native stores the list. */
  key: ConfigKey;
  fn: F;
  request: BankRequest<F>;
  items(answer: Answer<F>): Many<T> | undefined;
  /** A field that every item has. A stored value whose items lack it is ignored. */
  code: keyof T;
}

/** Native's entry on the cached lists. If it is "Y" or missing, they must be fetched again; the first fetch sets it to "N". */
const RELOAD = { parCode: "RELOAD_DATA", parName: "autoPayment" };

/** Gets a list that hardly ever changes: from native if it is cached there, else from the bank. The English list is never cached. */
export function fetchCachedList<F extends FunctionName, T extends object>(
  visit: Visit,
  { key, fn, request: ask, items, code }: CachedList<F, T>,
  done: (list: T[]) => void,
): void {
  const fetchList = () =>
    visit.ask(fn, ask, {
      done(answer) {
        const fetched = toArrayObject(items(answer));
        if (language() === "vi") {
          setMobileConfig({ ...key, parValue: JSON.stringify(fetched) });
          setMobileConfig({ ...RELOAD, parValue: "N" });
        }
        done(fetched);
      },
    });
  // Native stores only the Vietnamese list
  if (language() === "en") return fetchList();
  const end = startWaiting();
  const choose = visit.here((stored: ConfigSetting | null, reload: ConfigSetting | null) => {
    const list = tryParseJSON(stored?.parValue);
    const isList = isArray(list) && list.length > 0 && list.every((one) => isObject(one) && one[code as string]);
    if (isList && reload?.parValue && reload.parValue !== "Y") done(list as T[]);
    else fetchList();
  });
  getMobileConfig(key, (stored) =>
    getMobileConfig(RELOAD, (reload) => {
      end();
      choose(stored, reload);
    }),
  );
}
