import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type ShellPart, unanswered } from "../plugin.ts";
import { openLayer } from "./layers.ts";

/** Makes native's actions that open a dialog with a text or a picture. */
export const makeDialogActions = (phone: Phone) =>
  ({
    SimpleDialogPlugin: {
      show: ([title, message, labels]) => openDialog(phone, title, [el("p", {}, format(phone, message))], labels),
      showImage: ([title, image, labels]) => openDialog(phone, title, [el("img", { src: image, alt: title })], labels),
    },
  }) satisfies ShellPart;

/**
 * Opens a dialog with a button for each label. Returns true if the customer taps the first, false for another. Never returns if they leave
 * the dialog by Android's back key.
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

/** Opens a dialog of native's own with a message and a button that closes it. */
export const openNotice = (phone: Phone, title: string, message: string) =>
  openDialog(phone, title, [el("p", {}, message)], [phone.say("Đóng", "Close")]);

/** Returns a message as dialogs show it. Android's read simple HTML, of which only line breaks stay. An iPhone's show the tags. */
function format({ platform }: Phone, message: string): string {
  if (platform === "iOS" || !/<(a|br|b|strong|i|u|p|span|font)\b/i.test(message)) return message;
  const parsed = new DOMParser().parseFromString(message.replace(/<br\b[^>]*>|<\/p>/gi, "\n"), "text/html");
  return parsed.body.textContent ?? "";
}
