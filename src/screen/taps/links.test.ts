import { expect, test, vi } from "vitest";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { bindLinks, startLinks } from "./links.ts";
import { bindClick } from "./taps.ts";

const LEFT = "left to the web view";
startLinks();

const outside = (address: string) => ["openAddress", address];
const inApp = (url: string, title = "moravo.example") => ["open", { url, title }];
const LONG = "https://moravo.example.an-toan.dang-nhap.evil.example";

test.each([
  ['<a href="https://www.moravo.example/x">x</a>', outside("https://www.moravo.example/x")],
  ['<a href="https://moravo.example" title="Tin">x</a>', inApp("https://moravo.example")],
  ['<a href="HTTPS://WWW.moravo.example">x</a>', inApp("HTTPS://WWW.moravo.example", "www.moravo.example")],
  ['<a href="tel:1900">x</a>', LEFT],
  ['<a href="https://moravo.example"><span>x</span></a>', inApp("https://moravo.example")],
  ['<a href="intent://x#Intent;end">x</a>', "swallowed"],
  ['<a href="javascript:alert(1)">x</a>', "swallowed"],
  ['<a href="data:text/html,x">x</a>', "swallowed"],
  ['<a link-href="http://www.moravo.example" target="_blank">x</a>', inApp("http://www.moravo.example", "www.moravo.example")],
  ['<a link-href="http://www.moravo.example" target="_self">x</a>', outside("http://www.moravo.example")],
  ['<a link-href="https://moravo.example" data-title="Tin">x</a>', inApp("https://moravo.example", "Tin")],
  ['<a href="https://a.example" link-href="https://b.example">x</a>', inApp("https://b.example", "b.example")],
  // The end of a host tells whom it belongs to
  [`<a href="${LONG}">x</a>`, inApp(LONG, "…an.dang-nhap.evil.example")],
])("the link %s opens in the right place or not at all", (markup, leadsTo) => {
  const native = fakeNative();
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  document.body.innerHTML = markup;
  bindLinks();
  let ending = "";
  const atTheEnd = (event: Event) => {
    ending = event.defaultPrevented ? "swallowed" : LEFT;
    event.preventDefault();
  };
  window.addEventListener("click", atTheEnd, { once: true });
  (document.querySelector<HTMLElement>("a span") ?? document.querySelector("a"))?.click();
  const [opened] = native.calls;
  expect(opened ? [opened.action, ...opened.args] : ending).toEqual(leadsTo);
  expect(open).not.toHaveBeenCalled();
  open.mockRestore();
});

test("a quick second tap on a link in a layer doesn't leave the app", () => {
  fakeNative();
  document.body.innerHTML = '<div id="layer"><a href="https://moravo.example"><b>x</b></a></div>';
  bindClick("#layer", () => {});
  const taps = [1, 2].map(() => {
    const tap = new MouseEvent("click", { bubbles: true, cancelable: true });
    document.querySelector("b")?.dispatchEvent(tap);
    return tap.defaultPrevented;
  });
  expect(taps).toEqual([true, true]);
});
