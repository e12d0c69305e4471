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
import { photos } from "./layers/photos.ts";
import { places } from "./layers/places.ts";
import { share } from "./layers/share.ts";
import { tokora } from "./layers/tokora.ts";
import { loading } from "./loading.ts";
import { platform } from "./platform.ts";
import type { MakePlugins, Plugins } from "./plugin.ts";

const ALL: MakePlugins[] = [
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
  history,
  browser,
  share,
  tokora,
  nativeScreens,
  catalogue,
];

/** Every plugin of the phone. The actions of one plugin may come from several files. */
export function makePlugins(phone: Phone): Plugins {
  const plugins: Plugins = {};
  for (const make of ALL) {
    for (const [name, actions] of Object.entries(make(phone))) plugins[name] = { ...plugins[name], ...actions };
  }
  return plugins;
}
