import { callNative } from "../../platform/host.ts";
import { buttonLabels, openNativeDialog, type PopupOption } from "../../screen/layers/dialogs.ts";

/** An image with the two buttons of a question. */
export function showImage(imageUrl?: string, option: PopupOption = {}): void {
  openNativeDialog("showImage", [option.title || "", imageUrl || "", buttonLabels(option)], (answer) => {
    if (answer === true) option.handler?.();
    else if (answer === false) option.handlerClose?.();
  });
}

interface ToastLook {
  duration?: "short" | "long";
  position?: "top" | "center" | "bottom";
}

export function showToast(msg: string, look?: ToastLook, ok?: () => void, fail?: () => void): void {
  const { duration = "short", position = "bottom" } = look ?? {};
  const addPixelsY = look ? { top: 60, center: 0, bottom: -100 }[position] : 0;
  callNative("Platform", "toast", [msg, { duration, position, addPixelsY }], ok, fail);
}
