import { FEATURES, NOT_OFFERED_YET } from "./entry/features.ts";
import { publishNames } from "./entry/globals.ts";
import { startLanguage } from "./entry/language.ts";
import { publishFeatures } from "./entry/onDemand.ts";
import { wlCommonInit } from "./entry/startUp.ts";
import { startOTPPages } from "./otpPages/otpPageParts.ts";
import { startFrame } from "./platform/frame.ts";
import { start } from "./platform/host.ts";
import { startLists } from "./screen/layers/openLists.ts";
import { startKeyboard } from "./screen/pages/keyboard.ts";
import { startLoader } from "./screen/pages/loader.ts";
import { startPages } from "./screen/pages/navigation.ts";
import { startLinks } from "./screen/taps/links.ts";

// The load list. What listens to pages comes before the first page shows; native may call once it has been told.
publishNames();
startLanguage();
startLoader();
startPages();
startLinks();
startLists();
startOTPPages();
startKeyboard();
start(({ allServices }) => {
  publishFeatures(allServices ? [...FEATURES, ...NOT_OFFERED_YET] : FEATURES);
  startFrame();
  wlCommonInit();
});
