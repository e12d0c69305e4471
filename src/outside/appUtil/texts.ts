import { replace } from "../../core/values.ts";
import { inWords } from "../../customer/codes.ts";
import { findText } from "../../texts/texts.ts";

/** `format`, with each argument looked up as a key first; doubled braces stand for single ones. */
export function i18nFormat(text: string, ...keys: string[]): string {
  return text.replace(/\{\{|\}\}|\{(\d+)\}/g, (found, n) => {
    const key = keys[n];
    return n === undefined ? found.charAt(0) : String(key === undefined ? found : findText(key, key));
  });
}

export const i18nReplace = (text: string, part: string, key: string): string => replace(text, part, findText(key));

export const getAccountClass = inWords({
  PER: ["Cá nhân", "Personal"],
  AGENT: ["Đại lý", "Agent"],
  MERCHNT: ["Merchant", "Merchant"],
  CORP: ["Doanh nghiệp", "Business"],
  COLL: ["Cộng tác viên", "Collaborator"],
});
