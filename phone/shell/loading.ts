import type { Phone } from "../phone.ts";
import { el } from "./element.ts";
import type { ShellPart } from "./plugin.ts";

/** Adds the loading indicator to the phone, and makes native's actions that show and hide it. */
export const makeLoadingActions = (phone: Phone) => {
  const indicator = el(
    "div",
    { class: "loading", role: "status", hidden: true },
    el("span", {}, phone.say("Đang xử lý", "Working")),
  );
  phone.screen.append(indicator);

  const setVisible = (visible: boolean) => {
    phone.loading = visible;
    indicator.hidden = !visible;
    if (visible) phone.announceChange();
    return "OK";
  };
  return { LoadingPlugin: { show: () => setVisible(true), hide: () => setVisible(false) } } satisfies ShellPart;
};
