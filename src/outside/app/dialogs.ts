import { callNative } from "../../platform/host.ts";
import { buttonLabels, type DialogOptions, openNativeDialog } from "../../screen/layers/dialogs.ts";

/** Opens a native dialog with an image and two buttons. `option` has the buttons' labels and handlers. */
export function showImage(imageUrl?: string, option: DialogOptions = {}): void {
  openNativeDialog("showImage", [option.title || "", imageUrl || "", buttonLabels(option)], (answer) => {
    if (answer === true) option.handler?.();
    else if (answer === false) option.handlerClose?.();
  });
}

interface ToastOptions {
  duration?: "short" | "long";
  position?: "top" | "center" | "bottom";
}

/** Shows native's toast, a short message that disappears by itself. By default it is at the bottom of the screen. */
export function showToast(msg: string, options?: ToastOptions, ok?: () => void, fail?: () => void): void {
  const { duration = "short", position = "bottom" } = options ?? {};
  const addPixelsY = options ? { top: 60, center: 0, bottom: -100 }[position] : 0;
  callNative("Platform", "toast", [msg, { duration, position, addPixelsY }], ok, fail);
}
