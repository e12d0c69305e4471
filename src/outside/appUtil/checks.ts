import { hasSpecialCharacter } from "../../core/checks.ts";

type Input = string | null | undefined;

// Other modules know this check under two names
export { hasSpecialCharacter as checkSpecialApart };

/** True when a text has no digits and none of the usual special characters. False for an empty text. */
export const isName = (text: Input): boolean => /^[^\d~!@#$%^&*()_+=?|\\,"':;{}[\]]+$/.test(text ?? "");
/** True when a text has only digits and letters without accents. False for an empty text. */
export const isNumberAndLetter = (text: Input): boolean => /^[A-Za-z\d]+$/.test(text ?? "");
/** True when a text has the form of an identity document's number. */
export const isUniqueValue = (text: Input): boolean => /^[A-Za-z\d&/\\]{9,12}$/.test(text ?? "");
export const isVersionNumber = (text: Input): boolean => /^\d+(\.\d+)+$/.test(text ?? "");
