import { lookUpLoaded, publish, publishOnDemand } from "../core/names.ts";
import { beginScope, type Scope } from "../core/scope.ts";
import { timeout } from "../core/values.ts";
import { whenIdle } from "../platform/frame.ts";
import { showUnavailable } from "../screen/pages/loader.ts";
import { navigationScope } from "../screen/place/navigation.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { loadAllTexts } from "../texts/texts.ts";
import type { Feature } from "./features.ts";

/** In ms: how long the customer waits before the loading indicator is shown. */
const INDICATOR_DELAY = 300;
/** In ms: after this time the code counts as missing. */
const CODE_TIMEOUT = 30_000;

let offered: Feature[] = [];
/** The code that is loaded or loading, by feature. */
const fetched = new Map<Feature, Promise<void>>();

/** Makes the functions of features callable by name. Their code is loaded at the first call. */
export function publishFeatures(features: Feature[]): void {
  offered = features;
  for (const name of new Set(features.flatMap(({ objects }) => objects))) {
    publishOnDemand(name, (path) =>
      waitForCode(fetchCodeForPath(path, featuresWith(path)), countsAnywhere(path) ? beginScope() : navigationScope()),
    );
  }
}

/** Returns the features that publish the object in a path. */
const featuresWith = (path: string) => offered.filter(({ objects }) => objects.some((name) => name === path.split(".", 1)[0]));

/** True when a call counts wherever the customer is. If several features share an object, the first one decides. */
function countsAnywhere(path: string): boolean {
  const those = featuresWith(path)[0]?.countsAnywhere;
  return those === true || Boolean(those?.some((one) => `${path}.`.startsWith(`${one}.`)));
}

/** True when a call of native's opens a screen for a customer who has just tapped for it. */
export const opensScreen = (path: string): boolean => /^(RouteHelper\.|openStaticPage$)/.test(path) || !countsAnywhere(path);

/** Loads the code of all features ahead, one after the other, while the phone is idle. */
export async function fetchAllFeatures(): Promise<void> {
  for (const feature of offered.filter(({ onlyWhenCalled }) => !onlyWhenCalled)) {
    await new Promise<void>((resolve) => whenIdle(resolve));
    await fetchFeature(feature);
  }
}

/** Loads the code of a feature ahead. Ignores a failure, as the first call tries again. */
export const fetchFeature = (feature: Feature): Promise<void> => fetchCode(feature).catch(() => {});

/** Loads the code that a path needs. Features marked `onlyWhenCalled` are loaded only if no other one has the function. */
async function fetchCodeForPath(path: string, serving: Feature[]): Promise<void> {
  await Promise.all(serving.filter(({ onlyWhenCalled }) => !onlyWhenCalled).map(fetchCode));
  if (!lookUpLoaded(path)) await Promise.all(serving.map(fetchCode));
}

function fetchCode(feature: Feature): Promise<void> {
  const known = fetched.get(feature);
  if (known) return known;
  const code = Promise.all([feature.load(), loadAllTexts()]).then(([{ names }]) => publish(names));
  fetched.set(feature, code);
  code.catch(() => fetched.delete(feature));
  return code;
}

/**
 * Waits for code to load, with the loading indicator if that takes long. Returns false if the call must be dropped: the code can't be
 * loaded, which the customer is told, or they have gone elsewhere.
 */
async function waitForCode(code: Promise<unknown>, scope: Scope): Promise<boolean> {
  const tooLate = timeout(CODE_TIMEOUT).then(() => Promise.reject(new Error("The code of a feature hasn't come")));
  let end = () => {};
  const notice = setTimeout(() => {
    if (!scope.isOver()) end = startWaiting();
  }, INDICATOR_DELAY);
  try {
    await Promise.race([code, tooLate]);
    return !scope.isOver();
  } catch (error) {
    console.error(error);
    if (!scope.isOver()) showUnavailable();
    return false;
  } finally {
    clearTimeout(notice);
    end();
  }
}
