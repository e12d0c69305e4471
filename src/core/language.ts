type Table = Record<string, unknown>;

/** The language chosen last, and the table of texts that is loaded. The table may still be that of the language before. */
export const i18n = { lang: "vi", i18nData: undefined as Table | undefined };

/** Returns the language of the app. */
export const language = (): "vi" | "en" => (i18n.lang === "en" ? "en" : "vi");

/** Returns the text in the language of the app. For texts that no table holds. */
export const say = (vi: string, en: string): string => (language() === "en" ? en : vi);
