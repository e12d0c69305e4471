import { isAndroid, PhotoViewer } from "../native/device.ts";
import { makeWindowOptions } from "../native/screens.ts";
import { onPageEvent } from "../platform/documentPages.ts";
import { openBrowserWindow } from "../platform/host.ts";
import { findIn, hide, type SelectorOrElement, setBackgroundPicture, show } from "../screen/elements.ts";
import { amountField, clearElement, readAmountField } from "../screen/fields/fields.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { bindClick, bindEvent } from "../screen/taps/taps.ts";
import { findText, getText } from "../texts/texts.ts";

/** Makes the classes and attributes work that only other modules' views use, on all pages that are loaded now or later. */
export function startModuleViews(): void {
  findIn(undefined, '[data-role="page"]').forEach(preparePage);
  onPageEvent("init", preparePage);
  onPageEvent("beforeHide", (page) => {
    hide(findIn(page, ".guideBox:not(.no-hide)"));
    if (page.matches(".load-contact-page")) for (const el of findIn(page, ".no-scroll-y")) el.classList.remove("no-scroll-y");
  });
  document.addEventListener("focusout", roundToThousands, true);
}

/** Binds the elements of a page by their classes and attributes. May run several times for one page. */
function preparePage(page: HTMLElement): void {
  bindGuidePanel(page);
  bindImageLinks(page);
  bindClick(findIn(page, ".makeCall"), callNumber);
  for (const select of findIn(page, "select[data-role=flipswitch]:not(.binded)")) buildFlipSwitch(select);
  for (const field of findIn(page, "input[type=number]")) field.inputMode = "numeric";
  for (const bar of findIn(page, ".fix-bottom")) {
    bar.addEventListener("show", updateBarSpace);
    bar.addEventListener("hide", updateBarSpace);
  }
  showIconImages(page);
  bindClearButtons(page);
  for (const sheet of findIn(page, ".pp-bottom-page")) bindSheetClosing(sheet, page);
}

/** Rounds the amount in a field to whole thousands when the customer leaves it. */
function roundToThousands({ target: field }: Event): void {
  if (!(field instanceof HTMLInputElement) || !field.matches(".autoNumber1.autoRound")) return;
  const amount = readAmountField(field);
  if (amount % 1000 !== 0) amountField(field).set(Math.round(amount / 1000) * 1000);
  field.dispatchEvent(new Event("change", { bubbles: true }));
}

/** Makes a page's guide panel slide in at a tap on its link, and out at a tap beside it or on the link in its title. */
export function bindGuidePanel(pageId?: SelectorOrElement): void {
  const panels = findIn(pageId, ".guide-page");
  // On a page without a panel, links in titles have other purposes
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

/** Makes links to pictures open them in native's photo viewer or, for the app's own pictures on an iPhone, in a browser window. */
export function bindImageLinks(pageId?: SelectorOrElement): void {
  bindClick(findIn(pageId, 'a[target="_blank"]:is([img-href^="images"], [data-file-src])'), (link) => {
    const address = link.getAttribute("img-href");
    if (!address) popUp(String(findText("n.incorrect_image_source", "")));
    else if (/^https?:/.test(address) || isAndroid()) PhotoViewer.show(address);
    else if (!/^\s*(\/\/|[a-z][a-z\d+.-]*:)/i.test(address)) {
      openBrowserWindow(new URL(address, document.baseURI).href, makeWindowOptions(getText("common.back")), () => {});
    }
  });
}

/** Calls the phone number of an element. */
function callNumber({ dataset }: HTMLElement): void {
  if (dataset.number?.startsWith("tel:")) location.href = dataset.number;
}

/** Makes a select field with two options look like a switch. The second option is "on". */
function buildFlipSwitch(select: HTMLElement): void {
  if (!(select instanceof HTMLSelectElement)) return;
  const skin = document.createElement("span");
  const showState = () => markFlipSwitch(select, select.selectedIndex === 1);
  skin.className = "ui-flipswitch";
  select.replaceWith(skin);
  skin.append(select);
  select.classList.add("binded");
  select.addEventListener("change", showState);
  showState();
}

/** Makes a select field that looks like a switch look on or off. Its value stays. */
export function markFlipSwitch({ parentElement: skin }: Element, isOn: boolean): void {
  if (skin?.matches(".ui-flipswitch")) skin.classList.toggle("ui-flipswitch-active", isOn);
}

/** Gives a page space for its bottom bar when the bar is shown, and removes it when the bar is hidden. */
function updateBarSpace({ type, currentTarget: bar }: Event): void {
  const page = bar instanceof Element ? bar.closest('[data-role="page"]') : null;
  page?.classList.toggle("has-fix-bottom", type === "show");
  page?.classList.toggle("no-has-footer", type === "hide");
}

/** Shows the picture of each icon whose attribute "img-src" has an address. */
export function showIconImages(pageId?: SelectorOrElement): void {
  for (const icon of findIn(pageId, "i[img-src]")) {
    const address = icon.getAttribute("img-src");
    if (address) setBackgroundPicture(icon, address);
  }
}

/** Makes text fields with the role "clear-button" empty themselves when the customer taps them. */
export function bindClearButtons(pageId?: SelectorOrElement): void {
  bindClick(findIn(pageId, "[data-role=clear-button]"), (_, { target }) => {
    const field = target instanceof Element && target.closest("input");
    if (field && ["text", "tel", "number", "search"].includes(field.type)) clearElement(field);
  });
}

/** Makes a bottom sheet close when the customer swipes it down or taps its handle. */
function bindSheetClosing(sheet: HTMLElement, page: HTMLElement): void {
  const close = () => {
    sheet.animate({ transform: "translateY(100%)" }, 200).onfinish = () => hide(sheet);
    hide(findIn(page, ".bg-overlay"));
  };
  bindClick(sheet.querySelectorAll(".pull-area"), close);
  bindEvent(sheet, "swipedown", close);
}
