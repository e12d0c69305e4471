import { log } from "../core/log.ts";
import { fireWindowEvent, isString } from "../core/values.ts";
import { askIfNativeInFront } from "../native/device.ts";
import { activePage } from "../platform/frame.ts";
import { setGlobalHeader } from "../platform/host.ts";
import { setMoneySign } from "../platform/widgets/money.ts";
import { refreshTitles } from "../screen/pages/header.ts";
import { loadHome } from "../screen/pages/home.ts";
import { removeViews } from "../screen/pages/loader.ts";
import { replaceElementsText } from "../texts/pageTexts.ts";
import { getCurrentLanguage, i18n, language, loadTable, setDefaultLanguage, trackLanguageChange } from "../texts/texts.ts";

/** True until the customer changes the language. The HTML is in Vietnamese, so its texts needn't be written before that. */
let isOriginalText = true;

/** Updates the page and the currency sign whenever texts are loaded, and the bank's header for the language at "event.i18n.READY". */
export function startLanguage(): void {
  addEventListener("event.i18n.READY", () => {
    setGlobalHeader("pn-localization", i18n.lang);
    log("pn-localization", i18n.lang);
  });
  addEventListener("event.i18n.LOAD_TRANSLATION_SUCCESS", () => {
    document.documentElement.lang = i18n.lang;
    setMoneySign({ vi: "đ", en: "d" }[language()]);
    if (!isOriginalText) replaceElementsText();
    refreshTitles();
  });
}

/** Changes the language of the app: English if `langNative` contains "en", else Vietnamese. Native calls it by name. */
export function changeCurrentLanguage(langNative?: unknown): void {
  trackLanguageChange(switchLanguage(langNative));
}

async function switchLanguage(langNative: unknown): Promise<void> {
  const current = await getCurrentLanguage();
  const wanted = langNative || current;
  const code = isString(wanted) && wanted.includes("en") ? "en" : "vi";
  isOriginalText = false;
  // Views get their texts when they are loaded
  removeViews();
  await setDefaultLanguage(code);
  fireWindowEvent("event.i18n.LOAD_MESSAGE_SUCCESS");
  await loadTable(code);
  // The page that the customer was on may have been removed with the views
  askIfNativeInFront((nativeInFront) => {
    if (!nativeInFront && !activePage()) loadHome();
  });
}
