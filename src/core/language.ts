type Table = Record<string, unknown>;

/** The language asked for last, and the texts that are there. While a table is on its way the two may differ. */
export const i18n = { lang: "vi", i18nData: undefined as Table | undefined };

export const language = (): "vi" | "en" => (i18n.lang === "en" ? "en" : "vi");

/** A text that no table holds stands in both languages where it is used. */
export const say = (vi: string, en: string): string => (language() === "en" ? en : vi);
