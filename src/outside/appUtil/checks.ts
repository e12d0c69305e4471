import { hasSpecialCharacter } from "../../core/checks.ts";

type Input = string | null | undefined;

// Other modules know this check under two names
export { hasSpecialCharacter as checkSpecialApart };

export const isName = (text: Input): boolean => /^[^\d~!@#$%^&*()_+=?|\\,"':;{}[\]]+$/.test(text ?? "");
export const isNumberAndLetter = (text: Input): boolean => /^[A-Za-z\d]+$/.test(text ?? "");
/** True when a text has the form of an identity document's number. */
export const isUniqueValue = (text: Input): boolean => /^[A-Za-z\d&/\\]{9,12}$/.test(text ?? "");
export const isVersionNumber = (text: Input): boolean => /^\d+(\.\d+)+$/.test(text ?? "");
