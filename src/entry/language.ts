import { log } from "../core/log.ts";
import { fireWindowEvent, isString } from "../core/values.ts";
import { askIfNativeInFront } from "../native/device.ts";
import { activePage } from "../platform/documentPages.ts";
import { setAdapterHeader } from "../platform/host.ts";
import { setMoneySign } from "../platform/widgets/money.ts";
import { refreshTitles } from "../screen/pages/header.ts";
import { openHome } from "../screen/pages/home.ts";
import { removeAllViews } from "../screen/pages/loader.ts";
import { translateElements } from "../texts/pageTexts.ts";
import { askNativeForLanguage, i18n, language, loadLanguage, storeLanguage, trackLanguageChange } from "../texts/texts.ts";

/** True until the language first changes. The HTML is in Vietnamese, so that its texts needn't be written before that. */
let isOriginalText = true;

/** From now on, updates the pages and the currency sign whenever the texts of a language have been loaded. */
export function startLanguageUpdates(): void {
  addEventListener("event.i18n.READY", () => {
    setAdapterHeader("pn-localization", i18n.lang);
    log("pn-localization", i18n.lang);
  });
  addEventListener("event.i18n.LOAD_TRANSLATION_SUCCESS", () => {
    document.documentElement.lang = i18n.lang;
    setMoneySign({ vi: "đ", en: "d" }[language()]);
    if (!isOriginalText) translateElements();
    refreshTitles();
  });
}

/** Changes the language of the app to English if the code contains "en", else to Vietnamese. Native calls this function. */
export function changeCurrentLanguage(code?: unknown): void {
  trackLanguageChange(switchLanguage(code));
}

async function switchLanguage(chosen: unknown): Promise<void> {
  const current = await askNativeForLanguage();
  const wanted = chosen || current;
  const code = isString(wanted) && wanted.includes("en") ? "en" : "vi";
  isOriginalText = false;
  // Views get their texts when they are loaded
  removeAllViews();
  await storeLanguage(code);
  fireWindowEvent("event.i18n.LOAD_MESSAGE_SUCCESS");
  await loadLanguage(code);
  // The page that the customer was on may have been removed with the views
  askIfNativeInFront((nativeInFront) => {
    if (!nativeInFront && !activePage()) openHome();
  });
}
