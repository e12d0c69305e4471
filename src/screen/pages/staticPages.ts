import { say } from "../../texts/texts.ts";
import { popUp } from "../layers/dialogs.ts";
import { changePage } from "./changePage.ts";
import { loadPage } from "./loader.ts";

const STATIC_PAGES = new Map([
  ["TERM", { view: "pages/statics/term", id: "termPage" }],
  ["CONTACT", { view: "pages/statics/contact", id: "contactPage" }],
  ["INTRO", { view: "pages/statics/intro", id: "introPage" }],
]);

/** For native: opens the terms, the contact page or the introduction. */
export function openStaticPage(key: string): void {
  const page = STATIC_PAGES.get(key);
  if (page) loadPage(page.view, () => changePage(page.id));
  else popUp(say("Trang nội dung chưa được khai báo", "This page isn't available yet"));
}
