import { APP, FEATURES, NOT_OFFERED_YET } from "./entry/features.ts";
import { startLanguage } from "./entry/language.ts";
import { publishFeatures } from "./entry/onDemand.ts";
import { startUp } from "./entry/startUp.ts";
import { startFaultReports } from "./platform/faults.ts";
import { startFrame } from "./platform/frame.ts";
import { start } from "./platform/host.ts";
import { startKeyboardLayout } from "./screen/fields/keyboard.ts";
import { startClosingLists } from "./screen/layers/openLists.ts";
import { startLoader } from "./screen/pages/loader.ts";
import { startPages } from "./screen/pages/pageEvents.ts";
import { startLinks } from "./screen/taps/links.ts";

declare global {
  interface Window {
    /** True when public/webView.js has found that the web view is too old. It has told the customer. */
    isWebViewTooOld?: boolean;
    /** Tells the customer that the app can't start. Set by public/webView.js. */
    sayItCannotStart?: () => void;
  }
}

if (!window.isWebViewTooOld) startApp();

/**
 * Starts all parts of the app. The order matters: listeners of pages come before the first page, and native may call only once it has been
 * told.
 */
function startApp(): void {
  startFaultReports();
  startLanguage();
  startLoader();
  startPages();
  startLinks();
  startClosingLists();
  startKeyboardLayout();
  start(
    ({ allServices }) => {
      publishFeatures([APP, ...FEATURES, ...(allServices ? NOT_OFFERED_YET : [])]);
      startFrame();
      startUp();
    },
    () => window.sayItCannotStart?.(),
  );
}
