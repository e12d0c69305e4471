import { safe, setHtml } from "../../core/markup.ts";

export interface DialogButton {
  text: string;
  handler?: () => void;
}

/** Opens a dialog that the page draws itself, in a browser without native. Title and message are plain text. */
export function showPreviewDialog(title: string, msg: string, buttons: DialogButton[]): void {
  const dialog = document.createElement("dialog");
  const choices = buttons.map(({ text }, i) => safe`<button value="${i}">${text}</button>`);
  setHtml(dialog, safe`<h2>${title}</h2><p>${msg}</p><form method="dialog">${choices}</form>`);
  dialog.addEventListener("close", () => {
    dialog.remove();
    // The Escape key closes it without a value
    if (dialog.returnValue) buttons[Number(dialog.returnValue)]?.handler?.();
  });
  document.body.append(dialog);
  dialog.showModal();
}
