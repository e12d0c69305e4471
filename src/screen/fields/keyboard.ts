import { log } from "../../core/log.ts";
import { fireWindowEvent, isString } from "../../core/values.ts";
import { isAndroid } from "../../native/device.ts";
import { noteKeyboard } from "../../native/keyboard.ts";
import { activePage, onPage } from "../../platform/frame.ts";
import { callNative } from "../../platform/host.ts";

/** Follows the soft keyboard, and gives a page that is left its usual layout back. */
export function startKeyboard(): void {
  addEventListener("native.keyboardshow", onKeyboardShow);
  addEventListener("native.keyboardhide", onKeyboardHide);
  onPage("beforeHide", endKeyboardLayout);
}

/** Has native tell of its keyboard from now on: "S300" when it opens, 300 px high, and "H" when it closes. */
export function handleKeyboardEvent(): void {
  callNative("KeyboardPlugin", "init", [], (message) => {
    const kind = isString(message) ? message.charAt(0) : "";
    if (kind === "S") {
      log("KEYBOARD SHOW");
      const keyboardHeight = Number(String(message).slice(1)) || 0;
      for (const event of ["native.keyboardshow", "native.showkeyboard"]) fireWindowEvent(event, { keyboardHeight });
    } else if (kind === "H") {
      log("KEYBOARD HIDE");
      for (const event of ["native.keyboardhide", "native.hidekeyboard"]) fireWindowEvent(event);
    }
  });
}

/** What a page looks like above the keyboard on Android. */
const LAYOUT = { "no-has-footer": true, "has-fix-bottom": false };

function onKeyboardShow(event: Event & { keyboardHeight?: number }): void {
  noteKeyboard({ isOpen: true, height: event.keyboardHeight ?? 0 });
  const page = activePage();
  page?.classList.add("hasKeyBoard");
  // The keyboard may grow while it is open: the layout to go back to is the first one
  if (!page || !isAndroid() || page.dataset.originalClass !== undefined) return;
  page.dataset.originalClass = page.className;
  for (const [name, on] of Object.entries(LAYOUT)) page.classList.toggle(name, on);
}

function onKeyboardHide(): void {
  noteKeyboard({ isOpen: false });
  const page = activePage();
  if (!page) return;
  const field = document.activeElement;
  if (field instanceof HTMLElement && field.matches("input, textarea") && page.contains(field)) field.blur();
  endKeyboardLayout(page);
}

/** Only the layout goes back: whatever else has changed on the page meanwhile stays. */
function endKeyboardLayout(page: HTMLElement): void {
  page.classList.remove("hasKeyBoard");
  const original = page.dataset.originalClass?.split(" ");
  delete page.dataset.originalClass;
  if (original) for (const name of Object.keys(LAYOUT)) page.classList.toggle(name, original.includes(name));

  page.style.minHeight = page.style.maxHeight = "";
  endRoom(page);
}

/** Takes back what the end of a page's content was given to scroll up over the keyboard. */
export function endRoom(page: HTMLElement): void {
  for (const el of page.querySelectorAll<HTMLElement>('.css_last_child, [data-last-child="true"]')) {
    el.classList.remove("css_last_child");
    el.style.height = el.style.marginBottom = "";
  }
}
