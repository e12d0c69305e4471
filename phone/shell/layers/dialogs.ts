import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type ShellPart, unanswered } from "../plugin.ts";
import { openLayer } from "./layers.ts";

/** Native's actions that open a dialog with a text or a picture. */
export const dialogs = (phone: Phone) =>
  ({
    SimpleDialogPlugin: {
      show: ([title, message, labels]) => openDialog(phone, title, [el("p", {}, formatted(phone, message))], labels),
      showImage: ([title, image, labels]) => openDialog(phone, title, [el("img", { src: image, alt: title })], labels),
    },
  }) satisfies ShellPart;

/**
 * Opens a dialog and returns true for its first button, false for another. There is no answer if the customer leaves it by
 * Android's back key.
 */
export async function openDialog(phone: Phone, title: string, body: Node[], labels: string[]): Promise<boolean> {
  const dialog = openLayer<boolean>(phone, { kind: "card", name: title, leavable: phone.platform === "Android" }, (close) => [
    el("h2", {}, title),
    el("div", { class: "message" }, ...body),
    el(
      "div",
      { class: "buttons" },
      ...labels.map((label, i) =>
        el("button", { class: i === 0 ? "main" : "quiet", "data-focus": i === 0, onclick: () => close(i === 0) }, label),
      ),
    ),
  ]);
  return (await dialog.closed) ?? unanswered;
}

/** Opens a message of native's own with one button, which closes it. */
export const openNotice = (phone: Phone, title: string, message: string) =>
  openDialog(phone, title, [el("p", {}, message)], [phone.say("Đóng", "Close")]);

/**
 * Returns the text as the platform's dialogs show it. Android's read simple markup, of which this keeps the line breaks. An
 * iPhone's show every text as it is.
 */
function formatted({ platform }: Phone, message: string): string {
  if (platform === "iOS" || !/<(a|br|b|strong|i|u|p|span|font)\b/i.test(message)) return message;
  const parsed = new DOMParser().parseFromString(message.replace(/<br\b[^>]*>|<\/p>/gi, "\n"), "text/html");
  return parsed.body.textContent ?? "";
}
