import { replaceFirst } from "../../core/values.ts";
import { makeCodeTranslator } from "../../customer/codes.ts";
import { findText } from "../../texts/texts.ts";

/** Replaces {0}, {1} and so on in a text by the texts of these keys, and double braces by single ones. */
export function i18nFormat(text: string, ...keys: string[]): string {
  return text.replace(/\{\{|\}\}|\{(\d+)\}/g, (found, n) => {
    const key = keys[n];
    return n === undefined ? found.charAt(0) : String(key === undefined ? found : findText(key, key));
  });
}

/** Replaces a part of a text by the text of a key. */
export const i18nReplace = (text: string, part: string, key: string): string => replaceFirst(text, part, findText(key));

/** Returns the name of an account's class, such as "Business" for "CORP". */
export const getAccountClass = makeCodeTranslator({
  PER: ["Cá nhân", "Personal"],
  AGENT: ["Đại lý", "Agent"],
  MERCHNT: ["Merchant", "Merchant"],
  CORP: ["Doanh nghiệp", "Business"],
  COLL: ["Cộng tác viên", "Collaborator"],
});
