import { state } from "./state.ts";

/** A service as the native catalogue names it: what native hands over when the user picks one. */
export interface RouteEntry {
  uiType?: string;
  categoryCode?: string;
  /** The category code under another name. */
  code?: string;
  title?: string;
  name?: string;
  categoryName?: string;
  providerCode?: string;
  providerName?: string;
  billType?: string;
  icon?: string;
  /** 0 or nothing hides the help icon. */
  helpType?: number | string;
  note?: string;
}

/** What goes along with a service: its provider, a value to prefill, a source of funds to preselect. */
export interface RouteOptions {
  providerCode?: string;
  providerName?: string;
  billType?: string;
  icon?: string;
  paymentCode?: string;
  searchLabel?: string;
  /** 2 asks for a numeric code input. */
  keyboardType?: number | string;
  mobileConfig?: unknown;
  note?: string;
  /** "Y": the provider may be added to the favourites. */
  addFavourite?: string;
  sourceType?: string;
  sourceId?: string;
  sourceNumber?: string;
  sourceDisplayName?: string;
  sourceObjectName?: string;
  /** The whole provider record. */
  provider?: unknown;
}

/** Tells the header which service is on screen, for its help icon and the user guide. */
export function showService(entry: RouteEntry | undefined): void {
  state.header.categoryCode = entry?.categoryCode ?? null;
  state.header.helpType = entry ? (entry.helpType ?? null) : 0;
}
