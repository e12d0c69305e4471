import { isSafe, type Safe, setHtml, toSafeHtml } from "../../core/markup.ts";
import { getText } from "../../texts/texts.ts";
import { find, findIn, hide, isShown, show } from "../elements.ts";
import { bindLinks } from "../taps/links.ts";
import { bindClick } from "../taps/taps.ts";
import { openLayer } from "./layers.ts";

export interface ConfirmPopUpOptions {
  title?: string | Safe;
  /** The cancel or close button. */
  label1?: string | Safe;
  /** The confirm button. */
  label2?: string | Safe;
  titleClass?: string;
  /** Two buttons if given and not 1. */
  btnCount?: string | number;
}

/** The selectors of the dialog's parts in the hosting page. */
const BLOCK = {
  overlay: ".bg-popup-new",
  title: ".title p",
  body: ".main",
  cancel: ".btn-cancel",
  cancelLabel: "#btnCancel",
  ok: ".btn-ok",
  okLabel: "#btnOk",
  alone: "one-btn",
};
export type DialogBlock = typeof BLOCK;

export const isFormattedDialogOpen = (): boolean => find(BLOCK.overlay).some(isShown);

/** Opens a dialog in the page, for formatted text that native's can't show. Its only button runs `onCancel`, unless `btnCount` is 2. */
export function confirmPopUp(
  msg: string | Safe,
  { title, label1, label2, titleClass = "", btnCount }: ConfirmPopUpOptions = {},
  onCancel?: () => void,
  onOk?: () => void,
  block = BLOCK,
): void {
  const part = (selector: string) => findIn(block.overlay, selector);
  const write = (selector: string, content: string | Safe) => {
    for (const el of part(selector)) setHtml(el, isSafe(content) ? content : toSafeHtml(content));
  };
  const isAlone = !btnCount || Number(btnCount) === 1;

  for (const el of part(block.title)) el.className = `width100 ${titleClass}`;
  write(block.title, title || getText("common.notice"));
  write(block.body, msg || "");
  write(block.cancelLabel, isAlone ? getText("common.close") : label1 || getText("common.change.cancel"));
  write(block.okLabel, label2 || getText("common.confirm"));
  for (const el of part(block.cancel)) el.classList.toggle(block.alone, isAlone);
  if (isAlone) hide(part(block.ok));
  else show(part(block.ok));

  for (const overlay of find(block.overlay)) {
    const close = openLayer(overlay, { left: onCancel, first: part(isAlone ? block.cancelLabel : block.okLabel)[0] });
    const answer = (handler?: () => void) => () => {
      close();
      handler?.();
    };
    bindClick(part(block.cancel), answer(onCancel));
    bindClick(part(block.ok), answer(onOk));
  }
  bindLinks(block.overlay);
}
