import { isEmptyObj } from "../core/values.ts";
import { callNative } from "../platform/host.ts";

/** The state of the phone's keyboard, as native last reported it. */
interface Keyboard {
  readonly isOpen: boolean;
  /** In px, as is `visible`: what stays visible above the keyboard. */
  readonly height: number;
  readonly visible?: number;
}

let state: Keyboard = { isOpen: false, height: 0 };

/** Returns whether the phone's keyboard is open, and its height. */
export const keyboardState = (): Keyboard => state;

/** Stores what native has reported about the keyboard. Doesn't open or close it. */
export function updateKeyboardState(news: Partial<Keyboard>): void {
  state = { ...state, ...news };
}

type Done = (answer: unknown) => void;

/** Has native open the keyboard. */
export const showKeyBoard = (done?: Done): void => callKeyboard("show", true, done);
/** Has native close the keyboard. */
export const closeKeyBoard = (done?: Done): void => callKeyboard("close", false, done);

function callKeyboard(action: "show" | "close", isOpen: boolean, done?: Done): void {
  callNative("KeyboardPlugin", action, [], (answer) => {
    updateKeyboardState({ isOpen });
    if (!isEmptyObj(answer)) done?.(answer);
  });
}
