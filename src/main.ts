import { startOTPPages } from "./backend/otpPageParts.ts";
import { publishNames } from "./entry/globals.ts";
import { startLanguage } from "./entry/language.ts";
import { wlCommonInit } from "./entry/startUp.ts";
import { startFrame } from "./platform/frame.ts";
import { start } from "./platform/host.ts";
import { startKeyboard } from "./screen/keyboard.ts";
import { startLoader } from "./screen/loader.ts";
import { startPages } from "./screen/navigation.ts";

// The load list. What listens to pages comes before the first page shows; native may call once it has been told.
publishNames();
startLanguage();
startLoader();
startPages();
startOTPPages();
startKeyboard();
start(() => {
  startFrame();
  wlCommonInit();
});
