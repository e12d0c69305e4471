import { switchBox } from "../../platform/widgets/switchBox.ts";
import { tickBox } from "../../platform/widgets/tickBox.ts";
import { find, findIn, hide, type Ref, setBackground, show } from "../elements.ts";
import { bindClick } from "../taps/taps.ts";
import { clearElement } from "./fields.ts";

/** Gives check boxes and radio buttons their widget, once. */
export function iCheckApply(ref: Ref): void {
  for (const el of notBound(ref)) tickBox(el);
}

/** Gives switches their widget, once. */
export function asSwitchApply(ref: Ref): void {
  for (const el of notBound(ref)) switchBox(el);
}

/** Ticks, unticks, enables or disables a box: one or two of these. */
export function setStatusInput(ref: Ref, first: Status = "uncheck", second?: Status): void {
  for (const el of inputs(ref)) {
    for (const status of [first, second]) {
      if (status === "check" || status === "uncheck") tickBox(el).show(status === "check");
      if (status === "enable" || status === "disable") tickBox(el).enable(status === "enable");
    }
  }
}

type Status = "check" | "uncheck" | "enable" | "disable";

/** A tap on a clear button empties the text field it is. */
export function setClearEventButton(pageId?: string): void {
  bindClick(findIn(pageId, "[data-role=clear-button]"), (_, { target }) => {
    const field = target instanceof Element && target.closest("input");
    if (field && ["text", "tel", "number", "search"].includes(field.type)) clearElement(field);
  });
}

export function buildIconImage(pageId?: string): void {
  for (const icon of findIn(pageId, "i[img-src]")) {
    const address = icon.getAttribute("img-src");
    if (address) setBackground(icon, address);
  }
}

/** The guide panel of a page: slides in at a tap on its link, and out at a tap beside it or on its title's link. */
export function setEventSwipeDownUp(pageId?: string): void {
  const panels = findIn(pageId, ".guide-page");
  // Without a panel, the links in titles belong to others
  if (panels.length === 0) return;
  const slide = (isIn: boolean) => {
    for (const content of findIn(pageId, ".guide-content")) {
      content.classList.toggle("active", isIn);
      content.classList.toggle("not-active", !isIn);
    }
  };
  bindClick(findIn(pageId, ".guide-link"), () => {
    show(panels);
    slide(true);
  });
  bindClick(findIn(pageId, ".bg-guide, .title a"), () => {
    slide(false);
    setTimeout(() => hide(panels), 400);
  });
}

/** Takes the back and help icons out of a page's header, or gives them back with any other flag than "HIDDEN". */
export function hiddenIconHeader(flag = "HIDDEN", pageId = "#resultPage"): void {
  const icons = findIn(pageId, ".ic-back, .ic_alert");
  setTimeout(() => {
    for (const icon of icons) {
      icon.inert = flag === "HIDDEN";
      icon.style.opacity = flag === "HIDDEN" ? "0" : "1";
    }
  }, 500);
}

const inputs = (ref: Ref): HTMLInputElement[] => find(ref).filter((el) => el instanceof HTMLInputElement);

/** The inputs that have no widget yet. From now on they count as having one. */
function notBound(ref: Ref): HTMLInputElement[] {
  const fresh = inputs(ref).filter((el) => !el.classList.contains("binded"));
  for (const el of fresh) el.classList.add("binded");
  return fresh;
}
