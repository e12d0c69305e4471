import type { RouteEntry } from "../core/service.ts";
import { find } from "../screen/elements.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { say } from "../texts/texts.ts";
import { askForGuide, drawGuide, type Guide } from "./guide.ts";

const PAGE = "userGuidePage";

/** Shows the bank's guide to a service on a page of its own. */
export function gotoPage(entry?: RouteEntry): void {
  const { categoryCode = "", title, categoryName } = entry ?? {};
  askForGuide({ categoryCode }, (guides) => {
    for (const box of find(`${PAGE}_content`)) drawGuide(box, shownWithFirst(guides));
    setTitle(PAGE, title || categoryName || say("Hướng dẫn", "Guide"));
    changePage(PAGE);
  });
}

/** The first page decides: after a picture only pictures follow, and of an unknown type it stands alone. */
function shownWithFirst(guides: Guide[]): Guide[] {
  const type = guides[0]?.type;
  if (type === "TX") return guides;
  return type === "IM" ? guides.filter((guide) => guide.type === type) : guides.slice(0, 1);
}
