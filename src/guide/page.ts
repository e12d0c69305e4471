import type { RouteEntry } from "../core/service.ts";
import { find } from "../screen/elements.ts";
import { changePageMobile } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { say } from "../texts/texts.ts";
import { askForGuide, drawGuide } from "./guide.ts";

const PAGE = "userGuidePage";

/** Shows the bank's guide to a service on a page of its own. */
export function gotoPage(entry?: RouteEntry): void {
  const { categoryCode = "", title, categoryName } = entry ?? {};
  askForGuide({ categoryCode }, (guides) => {
    for (const box of find(`${PAGE}_content`)) drawGuide(box, guides);
    setTitle(PAGE, title || categoryName || say("Hướng dẫn", "Guide"));
    changePageMobile(PAGE);
  });
}
