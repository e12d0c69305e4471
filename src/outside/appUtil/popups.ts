import type { SafeHtml } from "../../core/markup.ts";
import { type DialogSelectors, type FormattedDialogOptions, openFormattedDialog } from "../../screen/layers/formattedDialog.ts";
import { loadView } from "../../screen/pages/loader.ts";

/** Opens a dialog with formatted text and one or two buttons, in an older design than `AppUtil.confirmPopUp`. */
export const confirmPopUp1 = (
  msg: string | SafeHtml,
  options?: FormattedDialogOptions,
  onCancel?: () => void,
  onOk?: () => void,
): void => loadView("view/outside/layers", () => openFormattedDialog(msg, options, onCancel, onOk, OLD_BLOCK));

const OLD_BLOCK: DialogSelectors = {
  overlay: ".bg-popup",
  title: ".title-popup p",
  body: ".content-popup .width100",
  cancel: "#popup_btn1",
  cancelLabel: "#popup_btn1",
  ok: "#popup_btn2",
  okLabel: "#popup_btn2",
  alone: "widthfull",
};
