import { browserView } from "../../native/plugins.ts";

/** Opens an address in the in-app browser, unless it belongs in the system's. */
export function openExternalUrl(address: string): void {
  if (/^https?:\/\/(?!www)/i.test(address)) browserView({ url: address });
}
