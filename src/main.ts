import { APP, FEATURES, NOT_OFFERED_YET } from "./entry/features.ts";
import { startLanguageUpdates } from "./entry/language.ts";
import { publishFeatures } from "./entry/onDemand.ts";
import { startWithNative } from "./entry/startUp.ts";
import { startDocument } from "./platform/documentPages.ts";
import { connectToNative } from "./platform/host.ts";
import { logUncaughtErrors } from "./platform/uncaughtErrors.ts";
import { startKeyboardLayout } from "./screen/fields/keyboard.ts";
import { startClosingLists } from "./screen/layers/openLists.ts";
import { startRemovingOldViews } from "./screen/pages/loader.ts";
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

/** Starts the app. Listeners must be added before the first page is shown, and functions published before native calls them. */
function startApp(): void {
  logUncaughtErrors();
  startLanguageUpdates();
  startRemovingOldViews();
  startPages();
  startLinks();
  startClosingLists();
  startKeyboardLayout();
  connectToNative(
    ({ allServices }) => {
      publishFeatures([APP, ...FEATURES, ...(allServices ? NOT_OFFERED_YET : [])]);
      startDocument();
      startWithNative();
    },
    () => window.sayItCannotStart?.(),
  );
}
