import { activePage } from "../platform/documentPages.ts";
import { toggleSourceList } from "./picker.ts";

export const names = {
  /** Runs at a tap on the source block of any page. */
  SourceAmount: { toggleSourceAccountBox: () => toggleSourceList(activePage()?.id ?? "") },
};
