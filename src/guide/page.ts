import type { Service } from "../core/service.ts";
import { find } from "../screen/elements.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { say } from "../texts/texts.ts";
import { askForGuide, drawGuide, type GuidePage } from "./guide.ts";

const PAGE = "userGuidePage";

/** Opens the page with the bank's guide to a service. If there is none, tells the customer instead. */
export function openGuide(service?: Service): void {
  const { categoryCode = "", title, categoryName } = service ?? {};
  askForGuide({ categoryCode }, (guides) => {
    for (const box of find(`${PAGE}_content`)) drawGuide(box, pagesToShow(guides));
    setTitle(PAGE, title || categoryName || say("Hướng dẫn", "Guide"));
    changePage(PAGE);
  });
}

/**
 * Returns the pages of a guide that can be shown together. With a text first, that is all of them; with a picture first, only the pictures;
 * with an unknown type first, only that page.
 */
function pagesToShow(guides: GuidePage[]): GuidePage[] {
  const type = guides[0]?.type;
  if (type === "TX") return guides;
  return type === "IM" ? guides.filter((guide) => guide.type === type) : guides.slice(0, 1);
}
