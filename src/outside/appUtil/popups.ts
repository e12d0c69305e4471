import type { Safe } from "../../core/markup.ts";
import { type ConfirmPopUpOptions, confirmPopUp, type DialogBlock } from "../../screen/layers/formattedDialog.ts";
import { loadPage } from "../../screen/pages/loader.ts";

/** Opens the same dialog as `confirmPopUp`, with an older design. */
export const confirmPopUp1 = (
  msg: string | Safe,
  options?: ConfirmPopUpOptions,
  onCancel?: () => void,
  onOk?: () => void,
): void => loadPage("view/outside/layers", () => confirmPopUp(msg, options, onCancel, onOk, OLD_BLOCK));

const OLD_BLOCK: DialogBlock = {
  overlay: ".bg-popup",
  title: ".title-popup p",
  body: ".content-popup .width100",
  cancel: "#popup_btn1",
  cancelLabel: "#popup_btn1",
  ok: "#popup_btn2",
  okLabel: "#popup_btn2",
  alone: "widthfull",
};
