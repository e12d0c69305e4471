import { KEYBOARD_HEIGHT } from "./keyboard.ts";
import type { MakePlugins } from "./plugin.ts";

export const device: MakePlugins = (phone) => ({
  DevicePlugin: {
    screenSize: () => ({ width: phone.screen.clientWidth, height: phone.screen.clientHeight }),
    getKeyboardHeight: () => ({ height: KEYBOARD_HEIGHT, visible: phone.screen.clientHeight - KEYBOARD_HEIGHT }),
    getDeviceId: () => `${phone.platform.toLowerCase()}-7f3a51c2`,
    deviceName: () => phone.say("Máy để thử", "Trial phone"),
    /** The page may be called from now on. Every start of it is Vietnamese, so it hears of another language. */
    wlCommonInitSuccess: () => {
      if (phone.language !== "vi") phone.call("changeCurrentLanguage", phone.language);
      phone.started();
    },
  },
  LanguagePlugin: {
    currentLanguage: () => phone.language,
    setLanguage: ([language]) => {
      phone.language = language === "en" ? "en" : "vi";
      phone.refresh();
    },
  },
});
