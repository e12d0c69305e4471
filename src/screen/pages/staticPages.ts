import { say } from "../../texts/texts.ts";
import { popUp } from "../layers/dialogs.ts";
import { changePageMobile } from "./changePage.ts";
import { loadPage } from "./loader.ts";

const STATIC_PAGES = new Map([
  ["TERM", ["pages/statics/term", "termPage"]],
  ["CONTACT", ["pages/statics/contact", "contactPage"]],
  ["INTRO", ["pages/statics/intro", "introPage"]],
]);

/** For native: opens the terms, the contact page or the introduction. */
export function openStaticPage(key: string): void {
  const [view, page] = STATIC_PAGES.get(key) ?? [];
  if (view) loadPage(view, () => changePageMobile(page));
  else popUp(say("Trang nội dung chưa được khai báo", "This page isn't available yet"));
}
