import { isEmpty } from "../core/values.ts";
import { callNative } from "../platform/host.ts";

/** The phone's keyboard, as native last reported it. Heights are in px. */
interface Keyboard {
  readonly isOpen: boolean;
  readonly height: number;
  /** The height of what stays visible above the keyboard. */
  readonly visible?: number;
}

let state: Keyboard = { isOpen: false, height: 0 };

export const keyboardState = (): Keyboard => state;

/** Stores what native has reported about the keyboard. Doesn't open or close it. */
export function updateKeyboardState(changes: Partial<Keyboard>): void {
  state = { ...state, ...changes };
}

type Done = (answer: unknown) => void;

export const openKeyboard = (done?: Done): void => callKeyboard("show", true, done);
export const closeKeyboard = (done?: Done): void => callKeyboard("close", false, done);

function callKeyboard(action: "show" | "close", isOpen: boolean, done?: Done): void {
  callNative("KeyboardPlugin", action, [], (answer) => {
    updateKeyboardState({ isOpen });
    if (!isEmpty(answer)) done?.(answer);
  });
}
