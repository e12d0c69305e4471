import { isArray, isObject, type Many, toArrayObject, tryParseJSON } from "../core/values.ts";
import type { ConfigKey, MobileConfigEntry } from "../native/actions.ts";
import { getMobileConfig, setMobileConfig } from "../native/kept.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { language } from "../texts/texts.ts";
import type { Answer, Ask, FunctionName, RequestParts } from "./functions.ts";
import type { Visit } from "./visit.ts";

export interface CachedList<F extends FunctionName, T extends object> {
  /** Under which native keeps it between visits. */
  key: ConfigKey;
  fn: F;
  ask: Ask<F> & RequestParts;
  items(answer: Answer<F>): Many<T> | undefined;
  /** What every item has. Anything else that native may hold is no such list. */
  code: keyof T;
}

/** Whether all kept lists are to be fetched again. The bank asks for it; whoever fetches first takes it back. */
const RELOAD = { parCode: "RELOAD_DATA", parName: "autoPayment" };

/** Gives a list of the bank's that hardly ever changes: native has kept it, and the bank says when to fetch it anew. */
export function fetchCachedList<F extends FunctionName, T extends object>(
  visit: Visit,
  { key, fn, ask, items, code }: CachedList<F, T>,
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
  // What native has kept is Vietnamese
  if (language() === "en") return fetchList();
  const end = startWaiting();
  const choose = visit.here((kept: MobileConfigEntry | null, reload: MobileConfigEntry | null) => {
    const list = tryParseJSON(kept?.parValue);
    const isList = isArray(list) && list.length > 0 && list.every((one) => isObject(one) && one[code as string]);
    if (isList && reload?.parValue && reload.parValue !== "Y") done(list as T[]);
    else fetchList();
  });
  getMobileConfig(key, (kept) =>
    getMobileConfig(RELOAD, (reload) => {
      end();
      choose(kept, reload);
    }),
  );
}
