import { checkSpecial } from "../../core/checks.ts";

type Input = string | null | undefined;

// One check has two names
export { checkSpecial as checkSpecialApart };

export const isName = (text: Input): boolean => /^[^\d~!@#$%^&*()_+=?|\\,"':;{}[\]]+$/.test(text ?? "");
export const isNumberAndLetter = (text: Input): boolean => /^[A-Za-z\d]+$/.test(text ?? "");
/** The form of a customer's identity document number. */
export const isUniqueValue = (text: Input): boolean => /^[A-Za-z\d&/\\]{9,12}$/.test(text ?? "");
export const isVersionNumber = (text: Input): boolean => /^\d+(\.\d+)+$/.test(text ?? "");
