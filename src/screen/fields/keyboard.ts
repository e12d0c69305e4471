import { log } from "../../core/log.ts";
import { fireWindowEvent, isString } from "../../core/values.ts";
import { isAndroid } from "../../native/device.ts";
import { updateKeyboardState } from "../../native/keyboard.ts";
import { activePage, onPageEvent } from "../../platform/documentPages.ts";
import { callNative } from "../../platform/host.ts";

/** Makes pages, from now on, change their layout while the keyboard is open. Works only if `listenToKeyboard` is called, too. */
export function startKeyboardLayout(): void {
  addEventListener("native.keyboardshow", onKeyboardShow);
  addEventListener("native.keyboardhide", onKeyboardHide);
  onPageEvent("beforeHide", endKeyboardLayout);
}

/** Makes native report, from now on, when the keyboard opens or closes: the window gets `native.keyboardshow` or `native.keyboardhide`. */
export function listenToKeyboard(): void {
  callNative("KeyboardPlugin", "init", [], (message) => {
    // "S300" means open and 300 px high, "H" closed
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

/** The classes that a page gets (true) or loses (false) above the keyboard on Android. */
const LAYOUT = { "no-has-footer": true, "has-fix-bottom": false };

function onKeyboardShow(event: Event & { keyboardHeight?: number }): void {
  updateKeyboardState({ isOpen: true, height: event.keyboardHeight ?? 0 });
  const page = activePage();
  page?.classList.add("hasKeyBoard");
  // The keyboard may grow while it is open. The layout to restore is the one before it opened
  if (!page || !isAndroid() || page.dataset.originalClass !== undefined) return;
  page.dataset.originalClass = page.className;
  for (const [name, on] of Object.entries(LAYOUT)) page.classList.toggle(name, on);
}

function onKeyboardHide(): void {
  updateKeyboardState({ isOpen: false });
  const page = activePage();
  if (!page) return;
  const field = document.activeElement;
  if (field instanceof HTMLElement && field.matches("input, textarea") && page.contains(field)) field.blur();
  endKeyboardLayout(page);
}

/** Restores the layout that a page had before the keyboard opened. Other changes to the page stay. */
function endKeyboardLayout(page: HTMLElement): void {
  page.classList.remove("hasKeyBoard");
  const original = page.dataset.originalClass?.split(" ");
  delete page.dataset.originalClass;
  if (original) for (const name of Object.keys(LAYOUT)) page.classList.toggle(name, original.includes(name));

  page.style.minHeight = page.style.maxHeight = "";
  removeKeyboardSpace(page);
}

/** Removes the space that was added below a page's content for the open keyboard. When the keyboard closes, the app does so itself. */
export function removeKeyboardSpace(page: HTMLElement): void {
  for (const el of page.querySelectorAll<HTMLElement>('.css_last_child, [data-last-child="true"]')) {
    el.classList.remove("css_last_child");
    el.style.height = el.style.marginBottom = "";
  }
}
