import { find, hide, isShown } from "../elements.ts";

/**
 * A tap anywhere outside an open drop-down list closes it, on every screen. A list that the tap itself has opened stays, and
 * so does one that the tapped control has just closed: those that open and close their own list need not care.
 */
export function startClosingLists(): void {
  document.addEventListener("click", noteOpenLists, true);
  document.addEventListener("click", closeLists);
}

let openBefore: HTMLElement[] = [];

function noteOpenLists(): void {
  openBefore = find(document.querySelectorAll(".source-list, .ui-select-list, .select-plugins")).filter(isShown);
}

function closeLists({ target }: Event): void {
  hide(openBefore.filter((list) => isShown(list) && !(target instanceof Node && list.contains(target))));
}
