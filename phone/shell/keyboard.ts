import type { Phone } from "../phone.ts";
import { el } from "./element.ts";
import { type Part, unanswered } from "./plugin.ts";

export const KEYBOARD_HEIGHT = 280;

const ROWS = ["1234567890", "qwertyuiop", "asdfghjkl", "zxcvbnm"];

/** A soft keyboard to see the screens with. Typing goes on with the real one; without it the phone has only that. */
export const keyboard = (phone: Phone) => {
  let tell: (message: string) => void = () => {};
  const keys = ROWS.map((row) => el("p", {}, ...[...row].map((key) => el("span", {}, key))));
  const picture = el(
    "div",
    { class: "keyboard", style: `height:${KEYBOARD_HEIGHT}px`, hidden: true, "aria-hidden": true },
    ...keys,
  );

  function show(on: boolean) {
    if (on === !picture.hidden) return;
    picture.hidden = !on;
    tell(on ? `S${KEYBOARD_HEIGHT}` : "H");
  }

  phone.screen.append(picture);
  phone.web.addEventListener("load", () => {
    const page = phone.web.contentDocument;
    let stay = () => {};
    page?.addEventListener("focusin", ({ target }) => {
      if (!phone.softKeyboard || !takesText(target as Element)) return;
      stay();
      show(true);
    });
    // It goes once the tap that takes the focus is over: what is tapped mustn't move away from under the finger
    page?.addEventListener("focusout", () => {
      stay();
      stay = phone.later(50, () => show(false));
    });
  });

  return {
    KeyboardPlugin: {
      init: (_, more) => {
        tell = more;
        return unanswered;
      },
      show: () => {
        // Nobody may believe in an open keyboard when there is none: the back key would then only close it
        if (!phone.softKeyboard) return unanswered;
        show(true);
        return "OK";
      },
      close: () => {
        show(false);
        return "OK";
      },
    },
  } satisfies Part;
};

export const takesText = (field: Element) =>
  field.matches("textarea, input:not([type=checkbox], [type=radio], [type=button], [readonly])");
