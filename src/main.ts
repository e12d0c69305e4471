import { APP, FEATURES, NOT_OFFERED_YET } from "./entry/features.ts";
import { startLanguage } from "./entry/language.ts";
import { publishFeatures } from "./entry/onDemand.ts";
import { startUp } from "./entry/startUp.ts";
import { startFaults } from "./platform/faults.ts";
import { startFrame } from "./platform/frame.ts";
import { start } from "./platform/host.ts";
import { startKeyboard } from "./screen/fields/keyboard.ts";
import { startClosingLists } from "./screen/layers/openLists.ts";
import { startLoader } from "./screen/pages/loader.ts";
import { startPages } from "./screen/pages/pageEvents.ts";
import { startLinks } from "./screen/taps/links.ts";

declare global {
  interface Window {
    /** Set by public/webView.js, which has told the customer so. */
    isWebViewTooOld?: boolean;
    /** Set by the same file: tells the customer in place of the app. */
    sayItCannotStart?: () => void;
  }
}

if (!window.isWebViewTooOld) startApp();

/** The load list. What listens to pages comes before the first page shows; native may call once it has been told. */
function startApp(): void {
  startFaults();
  startLanguage();
  startLoader();
  startPages();
  startLinks();
  startClosingLists();
  startKeyboard();
  start(
    ({ allServices }) => {
      publishFeatures([APP, ...FEATURES, ...(allServices ? NOT_OFFERED_YET : [])]);
      startFrame();
      startUp();
    },
    () => window.sayItCannotStart?.(),
  );
}
