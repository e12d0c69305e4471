import type { Phone } from "../phone.ts";
import { el } from "./element.ts";
import { type ShellPart, unanswered } from "./plugin.ts";

/** In pixels. */
export const KEYBOARD_HEIGHT = 280;

const ROWS = ["1234567890", "qwertyuiop", "asdfghjkl", "zxcvbnm"];

/**
 * Native's actions for the soft keyboard: a picture of one, as high as a real one. Typing works with the real
 * keyboard.
 */
export const keyboard = (phone: Phone) => {
  let sendState: (message: string) => void = () => {};
  const keys = ROWS.map((row) => el("p", {}, ...[...row].map((key) => el("span", {}, key))));
  const picture = el(
    "div",
    { class: "keyboard", style: `height:${KEYBOARD_HEIGHT}px`, hidden: true, "aria-hidden": true },
    ...keys,
  );

  function show(on: boolean) {
    if (on === !picture.hidden) return;
    picture.hidden = !on;
    sendState(on ? `S${KEYBOARD_HEIGHT}` : "H");
  }

  phone.screen.append(picture);
  phone.web.addEventListener("load", () => {
    const page = phone.web.contentDocument;
    let cancelHiding = () => {};
    page?.addEventListener("focusin", ({ target }) => {
      if (!phone.softKeyboard || !isTextField(target as Element)) return;
      cancelHiding();
      show(true);
    });
    // The keyboard closes after the tap that takes the focus: what is tapped mustn't move away from under the finger
    page?.addEventListener("focusout", () => {
      cancelHiding();
      cancelHiding = phone.later(50, () => show(false));
    });
  });

  return {
    KeyboardPlugin: {
      init: (_, more) => {
        sendState = more;
        return unanswered;
      },
      show: () => {
        // If the page believed in an open keyboard, its back key would only close that
        if (!phone.softKeyboard) return unanswered;
        show(true);
        return "OK";
      },
      close: () => {
        show(false);
        return "OK";
      },
    },
  } satisfies ShellPart;
};

/** True for fields that open the soft keyboard. */
export const isTextField = (field: Element) =>
  field.matches("textarea, input:not([type=checkbox], [type=radio], [type=button], [readonly])");
