import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { showToast } from "../platform.ts";
import type { ShellPart } from "../plugin.ts";
import { makeTitleBar, openLayer } from "./layers.ts";

/** Native's actions that open the menu for sharing. */
export const share = (phone: Phone) => {
  const open = () => {
    const name = phone.say("Chia sẻ", "Share");
    const ways = [phone.say("Tin nhắn", "Message"), "Email", phone.say("Lưu ảnh", "Save the picture")];
    openLayer(phone, { kind: "sheet", name }, (close) => [
      makeTitleBar(phone, name, close),
      el("ul", { class: "rows" }, ...ways.map((way) => el("li", {}, el("button", { onclick: () => done(way, close) }, way)))),
    ]);
  };
  const done = (way: string, close: () => void) => {
    close();
    showToast(phone, `${phone.say("Đã chia sẻ", "Shared")}: ${way}`);
  };
  return { ShareImagePlugin: { share: open, share_left_menu: open }, AppPlugin: { shareTransSuccess: open } } satisfies ShellPart;
};
