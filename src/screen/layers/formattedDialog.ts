import { isSafe, type SafeHtml, setHtml, toSafeHtml } from "../../core/markup.ts";
import { getText } from "../../texts/texts.ts";
import { find, findIn, hide, isShown, show } from "../elements.ts";
import { bindLinks } from "../taps/links.ts";
import { bindClick } from "../taps/taps.ts";
import { openLayer } from "./layers.ts";

export interface FormattedDialogOptions {
  title?: string | SafeHtml;
  /** The label of the cancel button, if there are two buttons. A single one is always labelled "close". */
  label1?: string | SafeHtml;
  /** The label of the confirm button. */
  label2?: string | SafeHtml;
  titleClass?: string;
  /** 1 (the default) or 2. */
  btnCount?: string | number;
}

/** The selectors of the dialog's parts in the document. */
const SELECTORS = {
  overlay: ".bg-popup-new",
  title: ".title p",
  body: ".main",
  cancel: ".btn-cancel",
  cancelLabel: "#btnCancel",
  ok: ".btn-ok",
  okLabel: "#btnOk",
  alone: "one-btn",
};
export type DialogSelectors = typeof SELECTORS;

export const isFormattedDialogOpen = (): boolean => find(SELECTORS.overlay).some(isShown);

/**
 * Opens an HTML dialog in the page. Its "close" button and the back key run `onCancel`. With `btnCount: 2`, it has a cancel button with the
 * text `label1` instead, and an OK button with the text `label2`, which runs `onOk`. Strings may contain formatting, links and pictures.
 * Other HTML is removed.
 */
export function openFormattedDialog(
  html: string | SafeHtml,
  { title, label1, label2, titleClass = "", btnCount }: FormattedDialogOptions = {},
  onCancel?: () => void,
  onOk?: () => void,
  selectors: DialogSelectors = SELECTORS,
): void {
  const part = (selector: string) => findIn(selectors.overlay, selector);
  const write = (selector: string, content: string | SafeHtml) => {
    for (const el of part(selector)) setHtml(el, isSafe(content) ? content : toSafeHtml(content));
  };
  const isAlone = !btnCount || Number(btnCount) === 1;

  for (const el of part(selectors.title)) el.className = `width100 ${titleClass}`;
  write(selectors.title, title || getText("common.notice"));
  write(selectors.body, html || "");
  write(selectors.cancelLabel, isAlone ? getText("common.close") : label1 || getText("common.change.cancel"));
  write(selectors.okLabel, label2 || getText("common.confirm"));
  for (const el of part(selectors.cancel)) el.classList.toggle(selectors.alone, isAlone);
  if (isAlone) hide(part(selectors.ok));
  else show(part(selectors.ok));

  for (const overlay of find(selectors.overlay)) {
    const close = openLayer(overlay, {
      onDismiss: onCancel,
      firstFocus: part(isAlone ? selectors.cancelLabel : selectors.okLabel)[0],
    });
    const answer = (handler?: () => void) => () => {
      close();
      handler?.();
    };
    bindClick(part(selectors.cancel), answer(onCancel));
    bindClick(part(selectors.ok), answer(onOk));
  }
  bindLinks(selectors.overlay);
}
