type Table = Record<string, unknown>;

/** The language that was chosen last, and the table of texts. While the language changes, the table is still the old one. */
export const i18n = { lang: "vi", i18nData: undefined as Table | undefined };

export const language = (): "vi" | "en" => (i18n.lang === "en" ? "en" : "vi");

/** Returns the text in the language of the app. For texts that have no key. */
export const say = (vi: string, en: string): string => (language() === "en" ? en : vi);
