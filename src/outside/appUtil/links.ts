import { openInAppBrowser } from "../../native/screens.ts";

/** Opens a web address in the in-app browser. Does nothing if its host begins with "www". */
export function openExternalUrl(address: string): void {
  if (/^https?:\/\/(?!www)/i.test(address)) openInAppBrowser({ url: address });
}
