import type { Phone } from "../phone.ts";
import { KEYBOARD_HEIGHT } from "./keyboard.ts";
import type { Part } from "./plugin.ts";
import { showTextSize } from "./textSize.ts";

export const device = (phone: Phone) =>
  ({
    DevicePlugin: {
      screenSize: () => ({ width: phone.screen.clientWidth, height: phone.screen.clientHeight }),
      getKeyboardHeight: () => {
        const height = phone.softKeyboard ? KEYBOARD_HEIGHT : 0;
        return { height, visible: phone.screen.clientHeight - height };
      },
      getDeviceId: () => `${phone.platform.toLowerCase()}-7f3a51c2`,
      deviceName: () => phone.say("Máy để thử", "Trial phone"),
      /** The page may be called from now on. Every start of it is Vietnamese, so it hears of another language. */
      wlCommonInitSuccess: () => {
        phone.screen.dispatchEvent(new Event("started"));
        if (phone.language !== "vi") phone.call("changeCurrentLanguage", phone.language);
        if (phone.textSize !== 100) showTextSize(phone);
      },
    },
    LanguagePlugin: {
      currentLanguage: () => phone.language,
      setLanguage: ([language]) => {
        phone.language = language === "en" ? "en" : "vi";
        phone.storage.setItem("phone.language", phone.language);
        phone.refresh();
      },
    },
  }) satisfies Part;
