import { log } from "../core/log.ts";
import { platformMessages } from "../platform/host.ts";
import { i18n } from "./texts.ts";

/** The texts of the family "wl" are the platform's own messages. It gets them once a start, under their names without "wl.". */
export function setLanguage(): void {
  log("Set ngôn ngữ...");
  for (const name of Object.keys(platformMessages)) platformMessages[name] = undefined;
  const texts = i18n.i18nData ?? {};
  for (const key of Object.keys(texts)) if (key.startsWith("wl.")) platformMessages[key.slice(3)] = String(texts[key]);
  log("Platform messages", platformMessages);
}
