import { isEmptyObj } from "../core/values.ts";
import { callNative } from "../platform/host.ts";

/** The phone's keyboard, as native has last told of it. */
interface Keyboard {
  readonly isOpen: boolean;
  /** In px, as is what stays visible above it. */
  readonly height: number;
  readonly visible?: number;
}

let lastTold: Keyboard = { isOpen: false, height: 0 };

export const keyboard = (): Keyboard => lastTold;

export function noteKeyboard(news: Partial<Keyboard>): void {
  lastTold = { ...lastTold, ...news };
}

type Done = (answer: unknown) => void;

export const showKeyBoard = (done?: Done): void => move("show", true, done);
export const closeKeyBoard = (done?: Done): void => move("close", false, done);

function move(action: "show" | "close", isOpen: boolean, done?: Done): void {
  callNative("KeyboardPlugin", action, [], (answer) => {
    noteKeyboard({ isOpen });
    if (!isEmptyObj(answer)) done?.(answer);
  });
}
