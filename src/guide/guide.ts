import type { BankRequest } from "../backend/functions.ts";
import { askOutsideVisit } from "../backend/visit.ts";
import { isPictureAddress, type SafeHtml, safe, setHtml, toSafeHtml } from "../core/markup.ts";
import { type OneOrMany, toArray } from "../core/values.ts";
import { makeCarousel } from "../platform/widgets/carousel.ts";
import { find } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { say } from "../texts/texts.ts";

export interface GuidePage {
  name?: string;
  /** "TX" for a text with formatting; anything else is a picture, and `value` its address. */
  type: string;
  value: string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getUserGuide: {
      request: { type: "CATEGORY"; categoryCode: string; providerCode?: string };
      answer: { userGuides?: OneOrMany<GuidePage> };
    };
  }
}

/** Asks the bank for the guide to the service with this `categoryCode`. `done` gets its pages. If there is none, tells the customer. */
export function fetchGuide(service: Omit<BankRequest<"getUserGuide">, "type">, done: (pages: GuidePage[]) => void): void {
  askOutsideVisit(
    "getUserGuide",
    { type: "CATEGORY", ...service },
    {
      done({ userGuides }) {
        const pages = toArray(userGuides).filter(({ type, value }) => (type === "TX" ? value : isPictureAddress(value ?? "")));
        if (pages.length > 0) done(pages);
        else popUp(say("Không tìm thấy thông tin hướng dẫn.", "There is no guide to this service yet."));
      },
    },
  );
}

/** Shows a guide's pages in an element, as a carousel if there are several. With `loop`, the first page follows the last. */
export function showGuide(container: Element, pages: GuidePage[], { loop }: { loop?: boolean } = {}): void {
  setHtml(container, safe`<div class="main">${pages.map(makePage)}</div>`);
  const [slides] = find(container.children);
  if (slides && pages.length > 1) makeCarousel(slides, { loop, bullets: true });
}

const makePage = ({ type, name, value }: GuidePage): SafeHtml =>
  type === "TX" ? safe`<div class="text">${toSafeHtml(value)}</div>` : safe`<div><img src="${value}" alt="${name}"></div>`;
