import { isAndroid, PhotoViewer } from "../native/device.ts";
import { windowLook } from "../native/screens.ts";
import { onPage } from "../platform/frame.ts";
import { openWindow } from "../platform/host.ts";
import { findIn, hide, type Ref, setBackground, show } from "../screen/elements.ts";
import { amountField, amountOn, clearElement } from "../screen/fields/fields.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { bindClick, bindEvent } from "../screen/taps/taps.ts";
import { findText, getText } from "../texts/texts.ts";

/** What views of other modules may ask for by their marks, in those that are here and in all that come. No view of the app does so. */
export function startSpareMarks(): void {
  findIn(undefined, '[data-role="page"]').forEach(prepare);
  onPage("init", prepare);
  onPage("beforeHide", (page) => {
    hide(findIn(page, ".guideBox:not(.no-hide)"));
    if (page.matches(".load-contact-page")) for (const el of findIn(page, ".no-scroll-y")) el.classList.remove("no-scroll-y");
  });
  document.addEventListener("focusout", roundToThousands, true);
}

/** What is prepared already stays as it is. */
function prepare(page: HTMLElement): void {
  bindGuidePanel(page);
  bindImageLinks(page);
  bindClick(findIn(page, ".makeCall"), callNumber);
  for (const select of findIn(page, "select[data-role=flipswitch]:not(.binded)")) buildFlipSwitch(select);
  for (const field of findIn(page, "input[type=number]")) field.inputMode = "numeric";
  for (const bar of findIn(page, ".fix-bottom")) {
    bar.addEventListener("show", followBar);
    bar.addEventListener("hide", followBar);
  }
  showIconImages(page);
  bindClearButtons(page);
  for (const sheet of findIn(page, ".pp-bottom-page")) letClose(sheet, page);
}

function roundToThousands({ target: field }: Event): void {
  if (!(field instanceof HTMLInputElement) || !field.matches(".autoNumber1.autoRound")) return;
  const amount = amountOn(field);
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
  bindClick(findIn(pageId, ".bg-guide, .title a:not([fn-click])"), () => {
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
  const mark = () => markFlipSwitch(select, select.selectedIndex === 1);
  skin.className = "ui-flipswitch";
  select.replaceWith(skin);
  skin.append(select);
  select.classList.add("binded");
  select.addEventListener("change", mark);
  mark();
}

export function markFlipSwitch({ parentElement: skin }: Element, isOn: boolean): void {
  if (skin?.matches(".ui-flipswitch")) skin.classList.toggle("ui-flipswitch-active", isOn);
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
function letClose(sheet: HTMLElement, page: HTMLElement): void {
  const close = () => {
    sheet.animate({ transform: "translateY(100%)" }, 200).onfinish = () => hide(sheet);
    hide(findIn(page, ".bg-overlay"));
  };
  bindClick(sheet.querySelectorAll(".pull-area"), close);
  bindEvent(sheet, "swipedown", close);
}
