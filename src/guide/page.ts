import type { Service } from "../core/service.ts";
import { find } from "../screen/elements.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { say } from "../texts/texts.ts";
import { fetchGuide, type GuidePage, showGuide } from "./guide.ts";

const PAGE = "userGuidePage";

/** Opens the page with the bank's guide to `service`. If the bank has no guide to it, tells the customer instead. */
export function openGuide(service: Service): void {
  // Native and views may leave the service out
  const { categoryCode = "", title, categoryName } = service ?? {};
  fetchGuide({ categoryCode }, (pages) => {
    for (const container of find(`${PAGE}_content`)) showGuide(container, pagesToShow(pages));
    setTitle(PAGE, title || categoryName || say("Hướng dẫn", "Guide"));
    changePage(PAGE);
  });
}

/** Returns all pages if the first is a text, and only the pictures if the first is a picture. Otherwise returns only the first page. */
function pagesToShow(pages: GuidePage[]): GuidePage[] {
  const type = pages[0]?.type;
  if (type === "TX") return pages;
  return type === "IM" ? pages.filter((page) => page.type === type) : pages.slice(0, 1);
}
