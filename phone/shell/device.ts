import type { Phone } from "../phone.ts";
import { KEYBOARD_HEIGHT } from "./keyboard.ts";
import type { ShellPart } from "./plugin.ts";
import { applyTextSize } from "./textSize.ts";

/** Makes native's actions for facts about the phone and for the language. */
export const makeDeviceActions = (phone: Phone) =>
  ({
    DevicePlugin: {
      screenSize: () => ({ width: phone.screen.clientWidth, height: phone.screen.clientHeight }),
      getKeyboardHeight: () => {
        const height = phone.softKeyboard ? KEYBOARD_HEIGHT : 0;
        return { height, visible: phone.screen.clientHeight - height };
      },
      getDeviceId: () => `${phone.platform.toLowerCase()}-7f3a51c2`,
      deviceName: () => phone.say("Máy để thử", "Trial phone"),
      /** Tells native that the page has started. The page always starts in Vietnamese, so native now changes its language. */
      wlCommonInitSuccess: () => {
        phone.screen.dispatchEvent(new Event("started"));
        if (phone.language !== "vi") phone.callPage("changeCurrentLanguage", phone.language);
        if (phone.textSize !== 100) applyTextSize(phone);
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
  }) satisfies ShellPart;
