import { log } from "../core/log.ts";
import { fireWindowEvent } from "../core/values.ts";
import { i18n } from "../texts/texts.ts";

/** The texts of an older platform's own dialogs. */
export const platformMessages: Record<string, string | undefined> = {};

/** They are the family "wl" of the app's texts, and have their names without it. */
export function setLanguage(): void {
  log("Set ngôn ngữ...");
  for (const name of Object.keys(platformMessages)) platformMessages[name] = undefined;
  const texts = i18n.i18nData ?? {};
  for (const key of Object.keys(texts)) if (key.startsWith("wl.")) platformMessages[key.slice(3)] = String(texts[key]);
  log("Platform messages", platformMessages);
}

/** They stay in the language that `setLanguage` found. */
export async function loadMessagesScriptFile(code: string): Promise<void> {
  i18n.lang = code || "vi";
  fireWindowEvent("event.i18n.LOAD_MESSAGE_SUCCESS");
}
