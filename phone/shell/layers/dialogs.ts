import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type Part, unanswered } from "../plugin.ts";
import { openLayer } from "./layers.ts";

export const dialogs = (phone: Phone) =>
  ({
    SimpleDialogPlugin: {
      show: ([title, message, labels]) => ask(phone, title, [el("p", {}, formatted(phone, message))], labels),
      showImage: ([title, image, labels]) => ask(phone, title, [el("img", { src: image, alt: title })], labels),
    },
  }) satisfies Part;

/** True when the first button was pressed. Whoever leaves it by Android's back key has said nothing. */
export async function ask(phone: Phone, title: string, body: Node[], labels: string[]): Promise<boolean> {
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

export const tell = (phone: Phone, title: string, message: string) =>
  ask(phone, title, [el("p", {}, message)], [phone.say("Đóng", "Close")]);

/** Android's dialogs understand simple formatting; of that, this one shows the line breaks. On iOS a text is a text. */
function formatted({ platform }: Phone, message: string): string {
  if (platform === "iOS" || !/<(a|br|b|strong|i|u|p|span|font)\b/i.test(message)) return message;
  const parsed = new DOMParser().parseFromString(message.replace(/<br\b[^>]*>|<\/p>/gi, "\n"), "text/html");
  return parsed.body.textContent ?? "";
}
