import { log } from "../core/log.ts";
import { platformMessages } from "../platform/host.ts";
import { i18n } from "./texts.ts";

/** The texts of the family "wl" are the platform's own messages. It gets them once a start, under their names without "wl.". */
export function setLanguage(): void {
  log("Set ngôn ngữ...");
  for (const name of Object.keys(platformMessages)) platformMessages[name] = undefined;
  for (const [key, text] of Object.entries(i18n.i18nData ?? {})) {
    if (key.startsWith("wl.")) platformMessages[key.slice(3)] = String(text);
  }
  log("Platform messages", platformMessages);
}
