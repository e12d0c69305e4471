import { find, isShown } from "../elements.ts";

/** Closes what lies over the page, as a tap on its way out does. False when nothing does. */
export function closeLayer(): boolean {
  const [wayOut] = WAYS_OUT.flatMap((ways) => find(document.querySelectorAll(ways)).filter(isShown).slice(-1));
  wayOut?.click();
  return Boolean(wayOut);
}

/** Of the dialogs over all pages, then of the lists and sheets within one. */
const WAYS_OUT = [
  "#btnCancel, #popup_btn1, .bg-noti-gift, .bg-manual",
  ".bg-overlay, .bg-transparent, .bg-guide, .pp-bottom-page > .pull-area",
];
