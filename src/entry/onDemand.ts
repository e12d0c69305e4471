import { lookUpLoaded, publish, publishOnDemand } from "../core/names.ts";
import { beginScope, type Scope } from "../core/scope.ts";
import { sleep } from "../core/values.ts";
import { whenIdle } from "../platform/documentPages.ts";
import { showUnavailable } from "../screen/pages/loader.ts";
import { navigationScope } from "../screen/place/navigation.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { loadRemainingTexts } from "../texts/texts.ts";
import type { Feature } from "./features.ts";

/** In ms: how long the customer waits before the loading indicator is shown. */
const INDICATOR_DELAY = 300;
/** In ms: after this time the code counts as missing. */
const CODE_TIMEOUT = 30_000;

let offered: Feature[] = [];
/** The code that is loaded or loading, by feature. */
const fetched = new Map<Feature, Promise<void>>();

/**
 * Makes the functions of features callable by name, for native and for `fn-click` in the HTML. Their code is loaded at the first call, or
 * before that by `preloadAllFeatures`. Call this function once, with all features.
 */
export function publishFeatures(features: Feature[]): void {
  offered = features;
  for (const object of new Set(features.flatMap(({ objects }) => objects))) {
    publishOnDemand(object, (name) =>
      waitForCode(fetchCodeFor(name, featuresOf(name)), runsAnywhere(name) ? beginScope() : navigationScope()),
    );
  }
}

/** Returns the features that publish the object of a function such as "RouteHelper.redirect". */
const featuresOf = (name: string) => offered.filter(({ objects }) => objects.some((object) => object === name.split(".", 1)[0]));

/** True when a call is made wherever the customer is. If several features share an object, the first one decides. */
function runsAnywhere(name: string): boolean {
  const calls = featuresOf(name)[0]?.runsAnywhere;
  return calls === true || Boolean(calls?.some((call) => `${name}.`.startsWith(`${call}.`)));
}

/** True when a published function opens a screen, so that native calls it only after a tap of the customer's. */
export const opensScreen = (name: string): boolean => /^(RouteHelper\.|openStaticPage$)/.test(name) || !runsAnywhere(name);

/** Preloads the code of features one by one, while the phone is idle. Leaves out those with `onlyWhenCalled`. Ignores failures. */
export async function preloadAllFeatures(): Promise<void> {
  for (const feature of offered.filter(({ onlyWhenCalled }) => !onlyWhenCalled)) {
    await new Promise<void>((resolve) => whenIdle(resolve));
    await preloadFeature(feature);
  }
}

/** Preloads the code of a feature. Ignores a failure, as the first call tries again. */
export const preloadFeature = (feature: Feature): Promise<void> => fetchCode(feature).catch(() => {});

/** Loads the code of a function. Features marked `onlyWhenCalled` are loaded only if no other one has the function. */
async function fetchCodeFor(name: string, features: Feature[]): Promise<void> {
  await Promise.all(features.filter(({ onlyWhenCalled }) => !onlyWhenCalled).map(fetchCode));
  if (!lookUpLoaded(name)) await Promise.all(features.map(fetchCode));
}

function fetchCode(feature: Feature): Promise<void> {
  const known = fetched.get(feature);
  if (known) return known;
  const code = Promise.all([feature.load(), loadRemainingTexts()]).then(([{ names }]) => publish(names));
  fetched.set(feature, code);
  code.catch(() => fetched.delete(feature));
  return code;
}

/** Waits for code to load. If that fails, tells the customer and returns false. Also returns false if they have gone elsewhere. */
async function waitForCode(code: Promise<unknown>, scope: Scope): Promise<boolean> {
  const tooLate = sleep(CODE_TIMEOUT).then(() => Promise.reject(new Error("The code of a feature hasn't come")));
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
