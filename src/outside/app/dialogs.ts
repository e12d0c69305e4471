import { callNative } from "../../platform/host.ts";
import { buttonLabels, openNativeDialog, type PopupOption } from "../../screen/layers/dialogs.ts";

/** Opens a native dialog with an image and two buttons. `option` has their labels and handlers. */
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

/** Shows native's toast, a short message that goes away by itself. By default it stands at the bottom. */
export function showToast(msg: string, look?: ToastLook, ok?: () => void, fail?: () => void): void {
  const { duration = "short", position = "bottom" } = look ?? {};
  const addPixelsY = look ? { top: 60, center: 0, bottom: -100 }[position] : 0;
  callNative("Platform", "toast", [msg, { duration, position, addPixelsY }], ok, fail);
}
