import type { Phone } from "../phone.ts";
import { el } from "./element.ts";
import type { ShellPart } from "./plugin.ts";

/** Native's actions that show and hide the loading indicator. */
export const loading = (phone: Phone) => {
  const indicator = el(
    "div",
    { class: "loading", role: "status", hidden: true },
    el("span", {}, phone.say("Đang xử lý", "Working")),
  );
  phone.screen.append(indicator);

  const set = (on: boolean) => {
    phone.loading = on;
    indicator.hidden = !on;
    if (on) phone.announceChange();
    return "OK";
  };
  return { LoadingPlugin: { show: () => set(true), hide: () => set(false) } } satisfies ShellPart;
};
