import type { Phone } from "../phone.ts";
import { makeAdapterActions } from "./adapter.ts";
import { makeConfigActions } from "./config.ts";
import { makeDeviceActions } from "./device.ts";
import { makeHandoverActions } from "./handover.ts";
import { makeCatalogueActions } from "./home/catalogue.ts";
import { makeLoginActions } from "./home/login.ts";
import { makeNativeScreenActions } from "./home/nativeScreens.ts";
import { makeKeyboardActions } from "./keyboard.ts";
import { makeBrowserActions } from "./layers/browser.ts";
import { makeContactActions } from "./layers/contacts.ts";
import { makeDateActions } from "./layers/dates.ts";
import { makeDialogActions } from "./layers/dialogs.ts";
import { makeHistoryActions } from "./layers/history.ts";
import { makeListActions } from "./layers/lists.ts";
import { makeOtpActions } from "./layers/otp.ts";
import { makePageActions } from "./layers/pages.ts";
import { makePhotoActions } from "./layers/photos.ts";
import { makePlaceActions } from "./layers/places.ts";
import { makeShareActions } from "./layers/share.ts";
import { makeTokoraActions } from "./layers/tokora.ts";
import { makeLoadingActions } from "./loading.ts";
import { makePlatformActions } from "./platform.ts";
import type { Plugins, Shell, ShellPart } from "./plugin.ts";

const PARTS = [
  makePlatformActions,
  makeDeviceActions,
  makeHandoverActions,
  makeAdapterActions,
  makeLoginActions,
  makeConfigActions,
  makeLoadingActions,
  makeKeyboardActions,
  makeDialogActions,
  makeListActions,
  makeDateActions,
  makeContactActions,
  makeOtpActions,
  makePhotoActions,
  makePlaceActions,
  makePageActions,
  makeHistoryActions,
  makeBrowserActions,
  makeShareActions,
  makeTokoraActions,
  makeNativeScreenActions,
  makeCatalogueActions,
] as const;

/** The type of all parts together. */
type AllParts<P = ReturnType<(typeof PARTS)[number]>> = (P extends ShellPart ? (part: P) => void : never) extends (
  all: infer All,
) => void
  ? All
  : never;

/** Makes all of native's plugins, with their actions. This doesn't compile while an action is missing. */
export function makePlugins(phone: Phone): Plugins {
  const plugins: Record<string, object> = {};
  for (const makePart of PARTS) {
    for (const [name, actions] of Object.entries(makePart(phone))) plugins[name] = { ...plugins[name], ...actions };
  }
  const shell: Shell = plugins as AllParts;
  return shell as object as Plugins;
}
