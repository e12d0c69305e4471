import type { Message } from "../../bank/context.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";

/** Milliseconds until a message closes by itself. */
const BANNER_TIME = 20_000;

/** Shows a message with a one-time code at the top of the screen. A tap closes it and fills the code into an open OTP screen. */
export function showBanner(phone: Phone, { text, code, app }: Message): void {
  phone.screen.querySelector(".banner")?.remove();
  const useCode = () => {
    banner.remove();
    const field = phone.screen.querySelector<HTMLInputElement>("input.code");
    if (!field) return;
    field.value = code;
    field.dispatchEvent(new Event("input"));
  };
  const banner = el("button", { class: "banner", onclick: useCode }, el("b", {}, app ?? phone.say("Tin nhắn", "Message")), text);
  phone.screen.append(banner);
  phone.later(BANNER_TIME, () => banner.remove());
}
