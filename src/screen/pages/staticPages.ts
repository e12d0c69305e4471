import { say } from "../../texts/texts.ts";
import { popUp } from "../layers/dialogs.ts";
import { changePage } from "./changePage.ts";
import { loadView } from "./loader.ts";

const STATIC_PAGES = new Map([
  ["TERM", { view: "pages/statics/term", id: "termPage" }],
  ["CONTACT", { view: "pages/statics/contact", id: "contactPage" }],
  ["INTRO", { view: "pages/statics/intro", id: "introPage" }],
]);

/** Opens the terms ("TERM"), the contact page ("CONTACT") or the introduction ("INTRO"). Another key only shows a message. */
export function openStaticPage(key: string): void {
  const page = STATIC_PAGES.get(key);
  if (page) loadView(page.view, () => changePage(page.id));
  else popUp(say("Trang nội dung chưa được khai báo", "This page isn't available yet"));
}
