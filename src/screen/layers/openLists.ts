import { find, hide, isShown } from "../elements.ts";

/** Makes a tap outside an open drop-down list close it, from now on and on every page. A list that the same tap has opened stays open. */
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
