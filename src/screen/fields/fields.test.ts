import { expect, test, vi } from "vitest";
import { formatted } from "../../core/markup.ts";
import { clearElement, getValueElement, setValueElement } from "./fields.ts";

const SELECT = '<option value="0">-</option><option value="2">two</option></select>';

test.each([
  // markup, written, read back, read after clearing
  ['<input type="radio" value="A">', "ignored", "A", "A"],
  ['<input type="checkbox" value="A">', "ignored", "A", "A"],
  ['<input type="checkbox" data-type="asswitch">', 1, true, false],
  ['<input type="checkbox" data-type="asswitch" checked>', "yes", false, false],
  [`<select>${SELECT}`, "2", "2", "0"],
  [`<select data-role="flipswitch">${SELECT}`, "on", "0", "0"],
  ['<input class="autoNumber">', "1200000", "1200000", 0],
  ['<input class="autoNumber1">', "", 0, 0],
  ["<input>", "  A&B <c>  ", "A&amp;B &lt;c&gt;", ""],
  ["<textarea></textarea>", "'x'", "&#039;x&#039;", ""],
  ["<p></p>", "5 < 6", "5 &lt; 6", ""],
])("%s given %j", (markup, written, read, cleared) => {
  document.body.innerHTML = markup;
  const el = document.body.firstElementChild;
  setValueElement(el, written);
  expect(getValueElement(el)).toBe(read);
  clearElement(el);
  expect(getValueElement(el)).toBe(cleared);
});

test("a text with markup characters survives any number of edits, and shows as typed", () => {
  document.body.innerHTML = '<input id="name">';
  setValueElement("#name", "A&B");
  for (let edit = 0; edit < 3; edit++) setValueElement("#name", getValueElement("name"));
  expect(document.querySelector("input")?.value).toBe("A&B");
  expect(getValueElement("name")).toBe("A&amp;B");
});

test("a box is ticked by writing and unticked by clearing, without a change event", () => {
  document.body.innerHTML = '<label><input type="checkbox" id="terms"></label>';
  const changed = vi.fn();
  document.body.addEventListener("change", changed, { once: true });
  setValueElement("#terms", false);
  expect(document.querySelector(":checked")).not.toBeNull();
  clearElement("#terms");
  expect(document.querySelector(":checked")).toBeNull();
  expect(changed).not.toHaveBeenCalled();
});

test("blocks and lists take markup only when it was let through as such", () => {
  document.body.innerHTML = '<ul id="list"></ul><div id="block"></div>';
  setValueElement("#list", ["<b>one</b>", formatted("<b>two</b><script>x</script>")]);
  expect(document.querySelector("ul")?.innerHTML).toBe("<li>&lt;b&gt;one&lt;/b&gt;</li><li><b>two</b></li>");
  setValueElement("#block", { html: "<img src=x onerror=alert(1)>" });
  expect(document.querySelector("#block *")).toBeNull();
});

test("no value reaches the log", () => {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  document.body.innerHTML = '<input type="password" id="pin">';
  setValueElement("#pin", "135790");
  getValueElement("pin");
  expect(JSON.stringify(log.mock.calls)).not.toContain("135790");
  log.mockRestore();
});
