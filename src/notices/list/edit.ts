import { format } from "../../core/values.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { moveFocusTo } from "../../screen/focus.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import type { Notice } from "../functions.ts";
import { markOrDeleteNotices } from "../status.ts";
import { drawList, isListed, LIST_PAGE, noticeKey, shownListing } from "./listPage.ts";

/** Starts or ends the choosing of notices, which are then marked as read or deleted together. */
export function toggleEditing(): void {
  const listing = shownListing();
  if (!listing) return;
  if (listing.isEditing) return stopEditing();
  listing.isEditing = true;
  drawList();
  showEditTools(true);
  showChosenCount();
  for (const list of find("alertPage_list")) list.onchange = showChosenCount;
  for (const all of checkboxes("#alertPage_selectAll")) all.onchange = () => chooseAll(all.checked);
}

/** Ends the choosing of notices and shows the list for reading again. */
export function stopEditing(): void {
  const listing = shownListing();
  if (!listing?.isEditing) return;
  listing.isEditing = false;
  drawList();
  showEditTools(false);
}

/** Marks the chosen notices as read. If none is chosen, or all are read already, the customer is told. */
export function markChosenRead(): void {
  const notices = chosenNotices();
  if (notices.length === 0) return popUp(getText("alert.chuaChonThongBao"));
  if (notices.every(({ viewStatus }) => viewStatus === "Y")) {
    return popUp(getText(notices.length === 1 ? "alert.thongBaoDaDoc" : "alert.cacthongBaoDaDoc"));
  }
  applyToChosen(notices, "Y");
}

/** Deletes the chosen notices, if the customer confirms it. If none is chosen, they are told. */
export function deleteChosen(): void {
  const notices = chosenNotices();
  if (notices.length === 0) return popUp(getText("alert.chuaChonThongBao"));
  confirm(getText("alert.xacNhanXoaNhieu").replace("#number#", String(notices.length)), {
    title: getText("common.confirm"),
    handler: () => applyToChosen(notices, "C"),
  });
}

/** Marks notices as read or deletes them, and ends the choosing. */
function applyToChosen(notices: Notice[], viewStatus: "Y" | "C"): void {
  markOrDeleteNotices(notices, viewStatus);
  stopEditing();
  moveFocusTo("alertPage_list");
}

const checkboxes = (selector: string): HTMLInputElement[] =>
  findIn(LIST_PAGE, selector).filter((el) => el instanceof HTMLInputElement);

function chosenNotices(): Notice[] {
  const ticked = checkboxes(".markInput:checked").map(({ value }) => value);
  return (shownListing()?.notices ?? []).filter((notice) => isListed(notice) && ticked.includes(noticeKey(notice)));
}

function chooseAll(on: boolean): void {
  for (const box of checkboxes(".markInput")) box.checked = on;
  showChosenCount();
}

function showChosenCount(): void {
  const all = checkboxes(".markInput");
  const count = all.filter(({ checked }) => checked).length;
  for (const box of checkboxes("#alertPage_selectAll")) box.checked = count > 0 && count === all.length;
  for (const place of find("alertPage_selectCountBoxnew")) {
    place.textContent = count > 0 ? format(getText("alert.selected_item"), count) : "";
  }
}

function showEditTools(on: boolean): void {
  showIf(findIn(LIST_PAGE, ".extra-element, #extraExecAction"), on);
  for (const button of find("alertPage_editBtn")) button.ariaPressed = String(on);
}
