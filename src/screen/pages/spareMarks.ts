import { isAndroid, PhotoViewer } from "../../native/device.ts";
import { windowLook } from "../../native/screens.ts";
import { onPage } from "../../platform/frame.ts";
import { openWindow } from "../../platform/host.ts";
import { findText, getText } from "../../texts/texts.ts";
import { findIn, hide, type Ref, setBackground, show } from "../elements.ts";
import { amountField, clearElement } from "../fields/fields.ts";
import { popUp } from "../layers/dialogs.ts";
import { bindClick, bindEvent } from "../taps/taps.ts";

// What markup may ask for by its marks, though no view of the app does so today

export function startSpareMarks(): void {
  document.addEventListener("focusout", roundToThousands, true);
  onPage("beforeHide", (page) => {
    hide(findIn(page, ".guideBox:not(.no-hide)"));
    if (page.matches(".load-contact-page")) for (const el of findIn(page, ".no-scroll-y")) el.classList.remove("no-scroll-y");
  });
}

/** Inside a page, or in the whole document. What is prepared already stays as it is. */
export function prepareSpareMarks(pageId?: string): void {
  bindGuidePanel(pageId);
  bindImageLinks(pageId);
  bindClick(findIn(pageId, ".makeCall"), callNumber);
  for (const select of findIn(pageId, "select[data-role=flipswitch]:not(.binded)")) buildFlipSwitch(select);
  for (const bar of findIn(pageId, ".fix-bottom")) {
    bar.addEventListener("show", followBar);
    bar.addEventListener("hide", followBar);
  }
  showIconImages(pageId);
  bindClearButtons(pageId);
  for (const sheet of findIn(pageId, ".pp-bottom-page")) letClose(sheet, pageId);
}

function roundToThousands({ target: field }: Event): void {
  if (!(field instanceof HTMLInputElement) || !field.matches(".autoNumber1.autoRound")) return;
  const amount = Number(amountField(field).get());
  if (amount % 1000 !== 0) amountField(field).set(Math.round(amount / 1000) * 1000);
  field.dispatchEvent(new Event("change", { bubbles: true }));
}

/** The guide panel of a page: slides in at a tap on its link, and out at a tap beside it or on its title's link. */
export function bindGuidePanel(pageId?: Ref): void {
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

/** Opens the pictures that links name in the photo viewer. */
export function bindImageLinks(pageId?: Ref): void {
  bindClick(findIn(pageId, 'a[target="_blank"]:is([img-href^="images"], [data-file-src])'), (link) => {
    const address = link.getAttribute("img-href");
    if (!address) popUp(String(findText("n.incorrect_image_source", "")));
    else if (/^https?:/.test(address) || isAndroid()) PhotoViewer.show(address);
    else if (!/^\s*(\/\/|[a-z][a-z\d+.-]*:)/i.test(address)) {
      openWindow(new URL(address, document.baseURI).href, windowLook(getText("common.back")), () => {});
    }
  });
}

function callNumber({ dataset }: HTMLElement): void {
  if (dataset.number?.startsWith("tel:")) location.href = dataset.number;
}

/** A choice of two, drawn as a switch: the second option is "on". */
function buildFlipSwitch(select: HTMLElement): void {
  if (!(select instanceof HTMLSelectElement)) return;
  const skin = document.createElement("span");
  const mark = () => skin.classList.toggle("ui-flipswitch-active", select.selectedIndex === 1);
  skin.className = "ui-flipswitch";
  select.replaceWith(skin);
  skin.append(select);
  select.classList.add("binded");
  select.addEventListener("change", mark);
  mark();
}

/** A page keeps room for its bottom bar while the bar is there. */
function followBar({ type, currentTarget: bar }: Event): void {
  const page = bar instanceof Element ? bar.closest('[data-role="page"]') : null;
  page?.classList.toggle("has-fix-bottom", type === "show");
  page?.classList.toggle("no-has-footer", type === "hide");
}

export function showIconImages(pageId?: Ref): void {
  for (const icon of findIn(pageId, "i[img-src]")) {
    const address = icon.getAttribute("img-src");
    if (address) setBackground(icon, address);
  }
}

/** A tap on a clear button empties the text field it is. */
export function bindClearButtons(pageId?: Ref): void {
  bindClick(findIn(pageId, "[data-role=clear-button]"), (_, { target }) => {
    const field = target instanceof Element && target.closest("input");
    if (field && ["text", "tel", "number", "search"].includes(field.type)) clearElement(field);
  });
}

/** A sheet closes at a swipe down, or at a tap on the handle that it is pulled by. */
function letClose(sheet: HTMLElement, pageId?: string): void {
  const close = () => {
    sheet.animate({ transform: "translateY(100%)" }, 200).onfinish = () => hide(sheet);
    hide(findIn(pageId, ".bg-overlay"));
  };
  bindClick(sheet.querySelectorAll(".pull-area"), close);
  bindEvent(sheet, "swipedown", close);
}
