import { format } from "../../core/values.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { goOnAt } from "../../screen/focus.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import type { Notice } from "../functions.ts";
import { changeMany } from "../status.ts";
import { drawList, isThere, keyOf, LIST_PAGE, shownListing } from "./listPage.ts";

/** The pencil in the header: begins to choose notices, or ends it. */
export function toggleEditing(): void {
  const listing = shownListing();
  if (!listing) return;
  if (listing.isEditing) return stopEditing();
  listing.isEditing = true;
  drawList();
  showTools(true);
  countChosen();
  for (const list of find("alertPage_list")) list.onchange = countChosen;
  for (const all of boxes("#alertPage_selectAll")) all.onchange = () => chooseAll(all.checked);
}

export function stopEditing(): void {
  const listing = shownListing();
  if (!listing?.isEditing) return;
  listing.isEditing = false;
  drawList();
  showTools(false);
}

export function markChosenRead(): void {
  const notices = chosen();
  if (notices.length === 0) return popUp(getText("alert.chuaChonThongBao"));
  if (notices.every(({ viewStatus }) => viewStatus === "Y")) {
    return popUp(getText(notices.length === 1 ? "alert.thongBaoDaDoc" : "alert.cacthongBaoDaDoc"));
  }
  changeAll(notices, "Y");
}

export function deleteChosen(): void {
  const notices = chosen();
  if (notices.length === 0) return popUp(getText("alert.chuaChonThongBao"));
  confirm(getText("alert.xacNhanXoaNhieu").replace("#number#", String(notices.length)), {
    title: getText("common.confirm"),
    handler: () => changeAll(notices, "C"),
  });
}

function changeAll(notices: Notice[], viewStatus: "Y" | "C"): void {
  changeMany(notices, viewStatus);
  stopEditing();
  goOnAt("alertPage_list");
}

const boxes = (selector: string): HTMLInputElement[] =>
  findIn(LIST_PAGE, selector).filter((el) => el instanceof HTMLInputElement);

function chosen(): Notice[] {
  const ticked = boxes(".markInput:checked").map(({ value }) => value);
  return (shownListing()?.notices ?? []).filter((notice) => isThere(notice) && ticked.includes(keyOf(notice)));
}

function chooseAll(on: boolean): void {
  for (const box of boxes(".markInput")) box.checked = on;
  countChosen();
}

function countChosen(): void {
  const all = boxes(".markInput");
  const count = all.filter(({ checked }) => checked).length;
  for (const box of boxes("#alertPage_selectAll")) box.checked = count > 0 && count === all.length;
  for (const place of find("alertPage_selectCountBoxnew")) {
    place.textContent = count > 0 ? format(getText("alert.selected_item"), count) : "";
  }
}

function showTools(on: boolean): void {
  showIf(findIn(LIST_PAGE, ".extra-element, #extraExecAction"), on);
  for (const button of find("alertPage_editBtn")) button.ariaPressed = String(on);
}
