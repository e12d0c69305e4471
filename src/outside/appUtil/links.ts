import { browserView } from "../../native/screens.ts";

/** Opens an address in the in-app browser, unless it belongs in the system's. */
export function openExternalUrl(address: string): void {
  if (/^https?:\/\/(?!www)/i.test(address)) browserView({ url: address });
}
