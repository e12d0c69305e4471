import { formatted, join, type Safe, safe, setHtml, text } from "../core/markup.ts";
import { serviceOnScreen } from "../core/service.ts";
import { escape as escapeText, type Many, toArrayObject } from "../core/values.ts";
import { makeCarousel } from "../platform/widgets/carousel.ts";
import { find, hide } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { openLayer } from "../screen/layers/layers.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { say } from "../texts/texts.ts";
import type { Answer } from "./functions.ts";
import { askHere } from "./visit.ts";

export interface Guide {
  name?: string;
  /** "TX" for a text with formatting; anything else is a picture, and `value` its address. */
  type: string;
  value: string;
}

declare module "./functions.ts" {
  interface BankFunctions {
    getUserGuide: {
      ask: { type: "CATEGORY"; categoryCode: string; providerCode?: string };
      answer: { userGuides?: Many<Guide> };
    };
  }
}

/** The panel's next step, which closing or opening it again overtakes. */
let next: number | undefined;

function later(step: () => void, ms: number): void {
  clearTimeout(next);
  next = window.setTimeout(step, ms);
}

let close = () => {};

/** The guide to the service on screen, in a panel over the page; a second call closes it. */
export function openManualHybrid(): void {
  const [overlay] = find(".bg-manual");
  const [panel] = find(".user-manual");
  if (!overlay || !panel) return;

  const slideAway = () => {
    panel.classList.remove("action");
    later(() => hide(overlay), 600);
  };
  bindClick("#userGuide_close", () => close());
  bindClick(overlay, (_, { target }) => target === overlay && close());
  if (!overlay.hidden) return close();

  const { categoryCode, providerCode } = serviceOnScreen();
  const wanted = { type: "CATEGORY", categoryCode, providerCode } as const;
  const fill = ({ userGuides }: Answer<"getUserGuide">) => {
    const guides = toArrayObject(userGuides);
    if (guides.length === 0) return popUp(say("Không tìm thấy thông tin hướng dẫn.", "There is no guide to this service yet."));
    fillPanel(panel, guides);
    close = openLayer(overlay, { close: slideAway });
    later(() => panel.classList.add("action"), 200);
  };
  askHere("getUserGuide", { ...wanted, header: { categoryCode, providerCode } }, { done: fill });
}

function fillPanel(panel: HTMLElement, guides: Guide[]): void {
  for (const title of find(panel.querySelectorAll(".title"))) setHtml(title, text(guides[0]?.name));
  const content = panel.querySelector(".content-wapper");
  if (!content) return;
  setHtml(content, safe`<div class="main">${join(...guides.map(page))}</div>`);
  const [slides] = find(content.children);
  if (slides && guides.length > 1) makeCarousel(slides, { loop: true, bullets: true });
}

const page = ({ type, value }: Guide): Safe =>
  safe`<div>${formatted(type === "TX" ? value : `<img src="${escapeText(value)}" alt="">`)}</div>`;
