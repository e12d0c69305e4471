import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { activePage, addPages, onPageEvent, repeatShowEvent, showPage, startDocument } from "./documentPages.ts";

const events: string[] = [];
for (const event of ["init", "beforeHide", "beforeShow", "show"] as const) {
  onPageEvent(event, (page) => events.push(`${event} ${page.id}`));
}
const eventsOf = (change: () => void): string[] => {
  events.length = 0;
  change();
  return [...events];
};

document.body.innerHTML = `
  <main>
    <div data-role="page" id="home"><a href="#list">List</a></div>
    <div data-role="page" id="list">
      <h1 id="title">Nhà cung cấp</h1>
      <form><input data-type="search"></form>
      <ul data-role="listview"><li>Điện lực Sông Hồng</li><li>Nước sạch</li></ul>
    </div>
  </main>`;

const visible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].filter((el) => el.checkVisibility()).map((el) => el.id || el.textContent);

test("showing a page raises its events in a fixed order, and hides all other pages", () => {
  expect(eventsOf(startDocument)).toEqual(["init home", "beforeShow home", "show home"]);
  expect(eventsOf(() => showPage("list"))).toEqual(["init list", "beforeHide home", "beforeShow list", "show list"]);
  expect(eventsOf(() => showPage("home"))).toEqual(["beforeHide list", "beforeShow home", "show home"]);
  expect(eventsOf(repeatShowEvent)).toEqual(["show home"]);
  expect(eventsOf(() => showPage("nowhere"))).toEqual([]);
  expect(visible(".ui-page-active")).toEqual(["home"]);
});

test("an error in one listener doesn't keep the page from appearing", () => {
  const reported = vi.spyOn(window, "reportError").mockImplementation(() => {});
  const broken = document.createElement("div");
  broken.id = "broken";
  broken.dataset.role = "page";
  onPageEvent("beforeShow", () => JSON.parse("{"), "broken");
  addPages([document.createTextNode("\n"), broken]);
  expect(visible(".ui-page-active")).toEqual(["home"]);
  showPage("broken");
  expect(reported).toHaveBeenCalledOnce();
  reported.mockRestore();
  expect(activePage()?.id).toBe("broken");

  broken.remove();
  expect(activePage()).toBe(null);
  expect(eventsOf(() => showPage("home"))).toEqual(["beforeShow home", "show home"]);
});

test("a link opens its page and moves the focus there, and the search field filters the list", async () => {
  await userEvent.click(document.querySelector("a") as Element);
  await expect.poll(() => document.activeElement?.id).toBe("title");
  // As when the customer returns to the same page from a native screen
  (document.activeElement as HTMLElement).blur();
  showPage("list");
  await expect.poll(() => document.activeElement?.id).toBe("title");

  const field = document.querySelector("input") as Element;
  await userEvent.type(field, "dien");
  expect(visible("li")).toEqual(["Điện lực Sông Hồng"]);
  await userEvent.clear(field);
  await userEvent.type(field, "SẠCH");
  expect(visible("li")).toEqual(["Nước sạch"]);
  await userEvent.clear(field);
  expect(visible("li")).toHaveLength(2);
});
