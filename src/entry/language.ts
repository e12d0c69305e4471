import { log } from "../core/log.ts";
import { fireWindowEvent, isString } from "../core/values.ts";
import { isNativeShow } from "../native/device.ts";
import { activePage } from "../platform/frame.ts";
import { setGlobalHeader } from "../platform/host.ts";
import { setMoneySign } from "../platform/widgets/money.ts";
import { showTitles } from "../screen/pages/header.ts";
import { loadHome } from "../screen/pages/home.ts";
import { removeViews } from "../screen/pages/loader.ts";
import { replaceElementsText } from "../texts/pageTexts.ts";
import { changeTable, getCurrentLanguage, i18n, language, setDefaultLanguage, speakAfter } from "../texts/texts.ts";

/** The page is written in Vietnamese: as long as no other language has been chosen, it says what the texts say. */
let isAsWritten = true;

/** What a change of texts means for the page. */
export function startLanguage(): void {
  addEventListener("event.i18n.READY", () => {
    setGlobalHeader("pn-localization", i18n.lang);
    log("pn-localization", i18n.lang);
  });
  addEventListener("event.i18n.LOAD_TRANSLATION_SUCCESS", () => {
    document.documentElement.lang = i18n.lang;
    setMoneySign({ vi: "đ", en: "d" }[language()]);
    if (!isAsWritten) replaceElementsText();
    showTitles();
  });
}

/** Native's word that the user has chosen another language: English when it says so, Vietnamese for anything else. */
export function changeCurrentLanguage(langNative?: unknown): void {
  speakAfter(changeTo(langNative));
}

async function changeTo(langNative: unknown): Promise<void> {
  const current = await getCurrentLanguage();
  const wanted = langNative || current;
  const code = isString(wanted) && wanted.includes("en") ? "en" : "vi";
  isAsWritten = false;
  // Views are translated when they are loaded
  removeViews();
  await setDefaultLanguage(code);
  fireWindowEvent("event.i18n.LOAD_MESSAGE_SUCCESS");
  await changeTable(code);
  // The screen that the customer was on may have gone with the views
  isNativeShow((nativeInFront) => {
    if (!nativeInFront && !activePage()) loadHome();
  });
}
