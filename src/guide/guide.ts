import type { AnyRequest, RequestFields } from "../backend/functions.ts";
import { askOutsideVisit } from "../backend/visit.ts";
import { isPicture, type Safe, safe, setHtml, toSafeHtml } from "../core/markup.ts";
import { type Many, toArrayObject } from "../core/values.ts";
import { makeCarousel } from "../platform/widgets/carousel.ts";
import { find } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { say } from "../texts/texts.ts";

/** A page of a guide. */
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
      answer: { userGuides?: Many<GuidePage> };
    };
  }
}

/** Asks the bank for the guide to a service and passes its pages to `show`. If there is none, tells the customer instead. */
export function askForGuide(
  about: Omit<RequestFields<"getUserGuide">, "type"> & AnyRequest,
  show: (guides: GuidePage[]) => void,
): void {
  askOutsideVisit(
    "getUserGuide",
    { type: "CATEGORY", ...about },
    {
      done({ userGuides }) {
        const guides = toArrayObject(userGuides).filter(({ type, value }) => (type === "TX" ? value : isPicture(value ?? "")));
        if (guides.length > 0) show(guides);
        else popUp(say("Không tìm thấy thông tin hướng dẫn.", "There is no guide to this service yet."));
      },
    },
  );
}

/** Shows a guide in a box: its only page, or all pages in a carousel. Scripts in its texts don't run. */
export function drawGuide(box: Element, guides: GuidePage[], { loop }: { loop?: boolean } = {}): void {
  setHtml(box, safe`<div class="main">${guides.map(makePage)}</div>`);
  const [slides] = find(box.children);
  if (slides && guides.length > 1) makeCarousel(slides, { loop, bullets: true });
}

const makePage = ({ type, name, value }: GuidePage): Safe =>
  type === "TX" ? safe`<div class="text">${toSafeHtml(value)}</div>` : safe`<div><img src="${value}" alt="${name}"></div>`;
