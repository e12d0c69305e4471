import { lookUpHere, publish, publishOnDemand } from "../core/names.ts";
import { beginScope, type Scope } from "../core/scope.ts";
import { timeout } from "../core/values.ts";
import { whenIdle } from "../platform/frame.ts";
import { sayUnavailable } from "../screen/pages/loader.ts";
import { navigationScope } from "../screen/place/navigation.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { bringAllTexts } from "../texts/texts.ts";
import type { Feature } from "./features.ts";

/** Milliseconds that a customer waits without a sign of it. */
const UNNOTICED = 300;
/** Milliseconds after which the code counts as missing, as any file does. */
const PATIENCE = 30_000;

let offered: Feature[] = [];
/** The code that is here or on its way. */
const fetched = new Map<Feature, Promise<void>>();

/** Makes the objects of the features known. Their code comes at the first call. */
export function publishFeatures(features: Feature[]): void {
  offered = features;
  for (const name of new Set(features.flatMap(({ objects }) => objects))) {
    publishOnDemand(name, (path) =>
      bringFor(fetchCodeOf(path, servingBy(path)), countsAnywhere(path) ? beginScope() : navigationScope()),
    );
  }
}

const servingBy = (path: string) => offered.filter(({ objects }) => objects.some((name) => name === path.split(".", 1)[0]));

/** The first feature says it for all that share the object: what is published for outsiders comes last. */
function countsAnywhere(path: string): boolean {
  const those = servingBy(path)[0]?.countsAnywhere;
  return those === true || Boolean(those?.some((one) => `${path}.`.startsWith(`${one}.`)));
}

/** Whether a call of native's brings a screen, for whoever has just tapped for it. */
export const opensScreen = (path: string): boolean => /^(RouteHelper\.|openStaticPage$)/.test(path) || !countsAnywhere(path);

/** Fetches the code of all features before anybody asks for it: one after the other, and only while the phone is idle. */
export async function fetchAhead(): Promise<void> {
  for (const feature of offered.filter(({ onlyWhenCalled }) => !onlyWhenCalled)) {
    await new Promise<void>((resolve) => whenIdle(resolve));
    await bringAhead(feature);
  }
}

/** Whoever needs the code will ask again, should it not come now. */
export const bringAhead = (feature: Feature): Promise<void> => fetchCode(feature).catch(() => {});

/** What is published for outsiders alone is fetched when nothing else answers to the path. */
async function fetchCodeOf(path: string, serving: Feature[]): Promise<void> {
  await Promise.all(serving.filter(({ onlyWhenCalled }) => !onlyWhenCalled).map(fetchCode));
  if (!lookUpHere(path)) await Promise.all(serving.map(fetchCode));
}

function fetchCode(feature: Feature): Promise<void> {
  const known = fetched.get(feature);
  if (known) return known;
  const code = Promise.all([feature.load(), bringAllTexts()]).then(([{ names }]) => publish(names));
  fetched.set(feature, code);
  code.catch(() => fetched.delete(feature));
  return code;
}

/** Lets the customer see that something is on its way, and says so when it doesn't come. */
async function bringFor(code: Promise<unknown>, scope: Scope): Promise<boolean> {
  const tooLate = timeout(PATIENCE).then(() => Promise.reject(new Error("The code of a feature hasn't come")));
  let end = () => {};
  const notice = setTimeout(() => {
    if (!scope.isOver()) end = startWaiting();
  }, UNNOTICED);
  try {
    await Promise.race([code, tooLate]);
    return !scope.isOver();
  } catch (error) {
    console.error(error);
    if (!scope.isOver()) sayUnavailable();
    return false;
  } finally {
    clearTimeout(notice);
    end();
  }
}
