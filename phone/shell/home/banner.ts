import type { Message } from "../../bank/desk.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";

const READABLE = 20_000;

/** A message slides in over whatever is on the screen. A tap takes it away, and its code into a waiting OTP field. */
export function showBanner(phone: Phone, { text, code, app }: Message): void {
  phone.screen.querySelector(".banner")?.remove();
  const take = () => {
    banner.remove();
    const field = phone.screen.querySelector<HTMLInputElement>("input.code");
    if (!field) return;
    field.value = code;
    field.dispatchEvent(new Event("input"));
  };
  const banner = el("button", { class: "banner", onclick: take }, el("b", {}, app ?? phone.say("Tin nhắn", "Message")), text);
  phone.screen.append(banner);
  phone.later(READABLE, () => banner.remove());
}
