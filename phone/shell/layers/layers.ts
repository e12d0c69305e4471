import type { Phone } from "../../phone.ts";
import { el, icon } from "../element.ts";
import { takesText } from "../keyboard.ts";

export interface Layer<T = unknown> {
  element: HTMLElement;
  /** Resolves when the layer goes: with what was chosen, or with nothing. */
  closed: Promise<T | undefined>;
  close(value?: T): void;
  /** The phone's back key closes it. */
  leavable: boolean;
}

interface Look {
  /** A card in the middle, a sheet from below, or a screen of its own. */
  kind: "card" | "sheet" | "screen";
  name: string;
  /** What must be answered stays when the back key is pressed. */
  leavable?: boolean;
}

/** Puts a layer over all that is on the screen. What lies below can't be reached until it has gone. */
export function openLayer<T>(phone: Phone, look: Look, fill: (close: (value?: T) => void) => Node[]): Layer<T> {
  const before = document.activeElement;
  const onPage = phone.web.contentDocument?.activeElement as HTMLElement | null | undefined;
  let settle: (value?: T) => void = () => {};
  const closed = new Promise<T | undefined>((resolve) => {
    settle = resolve;
  });
  const close = (value?: T) => {
    if (!phone.layers.includes(layer as Layer)) return;
    phone.layers.splice(phone.layers.indexOf(layer as Layer), 1);
    veil.remove();
    uncoverTop(phone);
    if (before instanceof HTMLElement && phone.screen.contains(before)) before.focus();
    // A web view keeps its own focus while native lies over it; a text field would bring up the keyboard
    if (before === phone.web && onPage && !takesText(onPage)) onPage.focus({ preventScroll: true });
    settle(value);
  };
  const element = el("section", {
    class: look.kind,
    role: "dialog",
    "aria-modal": "true",
    "aria-label": look.name,
    tabindex: -1,
  });
  const veil = el("div", { class: "veil" }, element);
  const layer: Layer<T> = { element, closed, close, leavable: look.leavable ?? true };
  element.append(...fill(close));
  phone.screen.querySelector(".layers")?.append(veil);
  phone.layers.push(layer as Layer);
  uncoverTop(phone);
  (element.querySelector<HTMLElement>("[data-focus]") ?? element).focus();
  phone.stirred();
  return layer;
}

/** Only the topmost layer, or the screen itself when there is none, takes taps and keys. */
function uncoverTop({ screen, layers }: Phone): void {
  const top = layers.at(-1)?.element;
  for (const below of screen.querySelectorAll<HTMLElement>(".web, .native, .layers > .veil")) {
    below.inert = top !== undefined && !below.contains(top);
  }
}

/** A screen or sheet with its own title and a way back. */
export const titled = (phone: Phone, title: string, leave: () => void) =>
  el(
    "header",
    {},
    el("button", { class: "leave", "aria-label": phone.say("Quay lại", "Back"), onclick: () => leave() }, icon("back")),
    el("h1", {}, title),
  );
