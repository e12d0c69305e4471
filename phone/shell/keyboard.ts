import type { Phone } from "../phone.ts";
import { el } from "./element.ts";
import { type ShellPart, unanswered } from "./plugin.ts";

/** In pixels. */
export const KEYBOARD_HEIGHT = 280;

const ROWS = ["1234567890", "qwertyuiop", "asdfghjkl", "zxcvbnm"];

/** Adds a picture of a soft keyboard to the phone, and makes native's actions that show and hide it. It can't be typed on. */
export const makeKeyboardActions = (phone: Phone) => {
  let sendState: (message: string) => void = () => {};
  const keys = ROWS.map((row) => el("p", {}, ...[...row].map((key) => el("span", {}, key))));
  const picture = el(
    "div",
    { class: "keyboard", style: `height:${KEYBOARD_HEIGHT}px`, hidden: true, "aria-hidden": true },
    ...keys,
  );

  function setVisible(visible: boolean) {
    if (visible === !picture.hidden) return;
    picture.hidden = !visible;
    sendState(visible ? `S${KEYBOARD_HEIGHT}` : "H");
  }

  phone.screen.append(picture);
  phone.web.addEventListener("load", () => {
    const page = phone.web.contentDocument;
    let cancelHiding = () => {};
    page?.addEventListener("focusin", ({ target }) => {
      if (!phone.softKeyboard || !isTextField(target as Element)) return;
      cancelHiding();
      setVisible(true);
    });
    // A tap outside the field takes its focus. The keyboard closes a little later, so that nothing moves away from the finger
    page?.addEventListener("focusout", () => {
      cancelHiding();
      cancelHiding = phone.later(50, () => setVisible(false));
    });
  });

  return {
    KeyboardPlugin: {
      init: (_, sendAnswer) => {
        sendState = sendAnswer;
        return unanswered;
      },
      show: () => {
        // An answer would say that a keyboard is open, and the back key would then only close that
        if (!phone.softKeyboard) return unanswered;
        setVisible(true);
        return "OK";
      },
      close: () => {
        setVisible(false);
        return "OK";
      },
    },
  } satisfies ShellPart;
};

/** True if a soft keyboard opens when this element gets the focus. */
export const isTextField = (field: Element) =>
  field.matches("textarea, input:not([type=checkbox], [type=radio], [type=button], [readonly])");
