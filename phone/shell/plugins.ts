import type { Phone } from "../phone.ts";
import { adapter } from "./adapter.ts";
import { config } from "./config.ts";
import { device } from "./device.ts";
import { handover } from "./handover.ts";
import { catalogue } from "./home/catalogue.ts";
import { login } from "./home/login.ts";
import { nativeScreens } from "./home/nativeScreens.ts";
import { keyboard } from "./keyboard.ts";
import { browser } from "./layers/browser.ts";
import { contacts } from "./layers/contacts.ts";
import { dates } from "./layers/dates.ts";
import { dialogs } from "./layers/dialogs.ts";
import { history } from "./layers/history.ts";
import { lists } from "./layers/lists.ts";
import { otp } from "./layers/otp.ts";
import { pages } from "./layers/pages.ts";
import { photos } from "./layers/photos.ts";
import { places } from "./layers/places.ts";
import { share } from "./layers/share.ts";
import { tokora } from "./layers/tokora.ts";
import { loading } from "./loading.ts";
import { platform } from "./platform.ts";
import type { Plugins, Shell, ShellPart } from "./plugin.ts";

const PARTS = [
  platform,
  device,
  handover,
  adapter,
  login,
  config,
  loading,
  keyboard,
  dialogs,
  lists,
  dates,
  contacts,
  otp,
  photos,
  places,
  pages,
  history,
  browser,
  share,
  tokora,
  nativeScreens,
  catalogue,
] as const;

/** The type of all parts together. */
type Served<P = ReturnType<(typeof PARTS)[number]>> = (P extends ShellPart ? (part: P) => void : never) extends (
  all: infer All,
) => void
  ? All
  : never;

/** Makes all plugins of a phone. This doesn't compile while an action is missing. */
export function makePlugins(phone: Phone): Plugins {
  const plugins: Record<string, object> = {};
  for (const make of PARTS) {
    for (const [name, actions] of Object.entries(make(phone))) plugins[name] = { ...plugins[name], ...actions };
  }
  const shell: Shell = plugins as Served;
  return shell as object as Plugins;
}
