import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { showToast } from "../platform.ts";
import type { ShellPart } from "../plugin.ts";
import { makeTitleBar, openLayer } from "./layers.ts";

/** Makes native's actions that open the menu for sharing. */
export const makeShareActions = (phone: Phone) => {
  const open = () => {
    const name = phone.say("Chia sẻ", "Share");
    const targets = [phone.say("Tin nhắn", "Message"), "Email", phone.say("Lưu ảnh", "Save the picture")];
    openLayer(phone, { kind: "sheet", name }, (close) => [
      makeTitleBar(phone, name, close),
      el(
        "ul",
        { class: "rows" },
        ...targets.map((target) => el("li", {}, el("button", { onclick: () => share(target, close) }, target))),
      ),
    ]);
  };
  const share = (target: string, close: () => void) => {
    close();
    showToast(phone, `${phone.say("Đã chia sẻ", "Shared")}: ${target}`);
  };
  return { ShareImagePlugin: { share: open, share_left_menu: open }, AppPlugin: { shareTransSuccess: open } } satisfies ShellPart;
};
