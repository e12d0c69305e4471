import { format } from "../../core/values.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { moveFocusTo } from "../../screen/focus.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import type { Notice } from "../functions.ts";
import { markOrDeleteNotices } from "../status.ts";
import { currentList, drawList, isListed, LIST_PAGE, noticeKey } from "./listPage.ts";

/** Adds check boxes to the list of notices, for marking several as read or deleting them, or removes the check boxes again. */
export function toggleEditing(): void {
  const noticeList = currentList();
  if (!noticeList) return;
  if (noticeList.isEditing) return stopEditing();
  noticeList.isEditing = true;
  drawList();
  showEditTools(true);
  showChosenCount();
  for (const list of find("alertPage_list")) list.onchange = showChosenCount;
  for (const all of checkboxes("#alertPage_selectAll")) all.onchange = () => tickAll(all.checked);
}

/** Removes the check boxes from the list of notices, so that a tap opens a notice again. */
export function stopEditing(): void {
  const noticeList = currentList();
  if (!noticeList?.isEditing) return;
  noticeList.isEditing = false;
  drawList();
  showEditTools(false);
}

/** Marks the ticked notices as read. If none is ticked, or the ticked ones are all read already, tells the customer instead. */
export function markChosenRead(): void {
  const notices = chosenNotices();
  if (notices.length === 0) return popUp(getText("alert.chuaChonThongBao"));
  if (notices.every(({ viewStatus }) => viewStatus === "Y")) {
    return popUp(getText(notices.length === 1 ? "alert.thongBaoDaDoc" : "alert.cacthongBaoDaDoc"));
  }
  applyToChosen(notices, "Y");
}

/** Deletes the ticked notices if the customer confirms it. If none is ticked, tells them instead. */
export function deleteChosen(): void {
  const notices = chosenNotices();
  if (notices.length === 0) return popUp(getText("alert.chuaChonThongBao"));
  confirm(getText("alert.xacNhanXoaNhieu").replace("#number#", String(notices.length)), {
    title: getText("common.confirm"),
    handler: () => applyToChosen(notices, "C"),
  });
}

/** Marks notices as read ("Y") or deletes them ("C"), and removes the check boxes. */
function applyToChosen(notices: Notice[], viewStatus: "Y" | "C"): void {
  markOrDeleteNotices(notices, viewStatus);
  stopEditing();
  moveFocusTo("alertPage_list");
}

const checkboxes = (selector: string): HTMLInputElement[] =>
  findIn(LIST_PAGE, selector).filter((el) => el instanceof HTMLInputElement);

function chosenNotices(): Notice[] {
  const ticked = checkboxes(".markInput:checked").map(({ value }) => value);
  return (currentList()?.notices ?? []).filter((notice) => isListed(notice) && ticked.includes(noticeKey(notice)));
}

function tickAll(isTicked: boolean): void {
  for (const box of checkboxes(".markInput")) box.checked = isTicked;
  showChosenCount();
}

function showChosenCount(): void {
  const all = checkboxes(".markInput");
  const count = all.filter(({ checked }) => checked).length;
  for (const box of checkboxes("#alertPage_selectAll")) box.checked = count > 0 && count === all.length;
  for (const counter of find("alertPage_selectCountBoxnew")) {
    counter.textContent = count > 0 ? format(getText("alert.selected_item"), count) : "";
  }
}

function showEditTools(isEditing: boolean): void {
  showIf(findIn(LIST_PAGE, ".extra-element, #extraExecAction"), isEditing);
  for (const button of find("alertPage_editBtn")) button.ariaPressed = String(isEditing);
}
