import type { Phone } from "../../phone.ts";
import { el, icon } from "../element.ts";
import { isTextField } from "../keyboard.ts";

/** A dialog, list or screen of native's that lies over all that was on screen before. */
export interface Layer<T = unknown> {
  element: HTMLElement;
  /** Resolves when the layer closes, with the customer's choice, or with undefined if there is none. */
  closed: Promise<T | undefined>;
  close(value?: T): void;
  /** True if the phone's back key closes the layer. */
  leavable: boolean;
}

interface LayerOptions {
  /** The form of the layer: a card in the middle, a sheet at the bottom, or a full screen. */
  kind: "card" | "sheet" | "screen";
  name: string;
  /** False if the back key doesn't close the layer. The default is true. */
  leavable?: boolean;
}

/** Opens a layer. Nothing below it takes taps until it is closed. `makeContent` gets the function that closes it. */
export function openLayer<T>(phone: Phone, options: LayerOptions, makeContent: (close: (value?: T) => void) => Node[]): Layer<T> {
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
    enableTopLayer(phone);
    if (before instanceof HTMLElement && phone.screen.contains(before)) before.focus();
    // The page gets its focus back, but not in a text field, as that would open the keyboard
    if (before === phone.web && onPage && !isTextField(onPage)) onPage.focus({ preventScroll: true });
    settle(value);
  };
  const element = el("section", {
    class: options.kind,
    role: "dialog",
    "aria-modal": "true",
    "aria-label": options.name,
    tabindex: -1,
  });
  const veil = el("div", { class: "veil" }, element);
  const layer: Layer<T> = { element, closed, close, leavable: options.leavable ?? true };
  element.append(...makeContent(close));
  phone.screen.querySelector(".layers")?.append(veil);
  phone.layers.push(layer as Layer);
  enableTopLayer(phone);
  (element.querySelector<HTMLElement>("[data-focus]") ?? element).focus();
  phone.announceChange();
  return layer;
}

/** Lets only the topmost layer take taps and keys. Without layers, the page and native's home screen take them. */
function enableTopLayer({ screen, layers }: Phone): void {
  const top = layers.at(-1)?.element;
  for (const below of screen.querySelectorAll<HTMLElement>(".web, .native, .layers > .veil")) {
    below.inert = top !== undefined && !below.contains(top);
  }
}

/** Makes the title bar of a screen or sheet, with a back button. */
export const makeTitleBar = (phone: Phone, title: string, onBack: () => void) =>
  el(
    "header",
    {},
    el("button", { class: "leave", "aria-label": phone.say("Quay lại", "Back"), onclick: () => onBack() }, icon("back")),
    el("h1", {}, title),
  );
