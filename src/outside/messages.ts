import { log } from "../core/log.ts";
import { fireWindowEvent } from "../core/values.ts";
import { i18n } from "../texts/texts.ts";

/** The texts for an older platform's dialogs, which modules beside this app may read. */
export const platformMessages: Record<string, string | undefined> = {};

/** Fills `platformMessages` with the app's loaded texts whose keys begin with "wl.". */
export function setLanguage(): void {
  log("Set ngôn ngữ...");
  for (const name of Object.keys(platformMessages)) platformMessages[name] = undefined;
  const texts = i18n.i18nData ?? {};
  for (const key of Object.keys(texts)) if (key.startsWith("wl.")) platformMessages[key.slice(3)] = String(texts[key]);
  log("Platform messages", platformMessages);
}

/** Sets the language of the app and raises the event for loaded texts, but loads none. */
export async function loadMessagesScriptFile(code: string): Promise<void> {
  i18n.lang = code || "vi";
  fireWindowEvent("event.i18n.LOAD_MESSAGE_SUCCESS");
}
