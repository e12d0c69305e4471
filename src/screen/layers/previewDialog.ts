import { safe, setHtml } from "../../core/markup.ts";

export interface DialogButton {
  text: string;
  handler?: () => void;
}

/** A dialog that the web view draws itself, where there is no native shell to do it. */
export function showPreviewDialog(title: string, msg: string, buttons: DialogButton[]): void {
  const dialog = document.createElement("dialog");
  const choices = buttons.map(({ text }, i) => safe`<button value="${i}">${text}</button>`);
  setHtml(dialog, safe`<h2>${title}</h2><p>${msg}</p><form method="dialog">${choices}</form>`);
  dialog.addEventListener("close", () => {
    dialog.remove();
    // Closed by the Escape key, it has no value
    if (dialog.returnValue) buttons[Number(dialog.returnValue)]?.handler?.();
  });
  document.body.append(dialog);
  dialog.showModal();
}
