import { browserView } from "../../native/screens.ts";

/** Opens a web address in the in-app browser. Does nothing with an address that begins with "www" after its "https://". */
export function openExternalUrl(address: string): void {
  if (/^https?:\/\/(?!www)/i.test(address)) browserView({ url: address });
}
