import type { Phone } from "../phone.ts";
import { adapter } from "./adapter.ts";
import { browser } from "./browser.ts";
import { catalogue } from "./catalogue.ts";
import { config } from "./config.ts";
import { contacts } from "./contacts.ts";
import { dates } from "./dates.ts";
import { device } from "./device.ts";
import { dialogs } from "./dialogs.ts";
import { handover } from "./handover.ts";
import { history } from "./history.ts";
import { keyboard } from "./keyboard.ts";
import { lists } from "./lists.ts";
import { loading } from "./loading.ts";
import { login } from "./login.ts";
import { nativeScreens } from "./nativeScreens.ts";
import { otp } from "./otp.ts";
import { photos } from "./photos.ts";
import { places } from "./places.ts";
import { platform } from "./platform.ts";
import type { MakePlugins, Plugins } from "./plugin.ts";
import { share } from "./share.ts";
import { tokora } from "./tokora.ts";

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
