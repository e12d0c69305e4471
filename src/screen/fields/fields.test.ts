import { expect, test, vi } from "vitest";
import { toSafeHtml } from "../../core/markup.ts";
import { clearElement, readAmountField, readField, readFieldForBank, writeValue } from "./fields.ts";

test.each([
  // markup, written, typed, as the bank takes it, as an amount
  ["<input class=autoNumber1>", 1200000, "1,200,000", "1200000", 1_200_000],
  ["<input class=autoNumber>", "", "", "", 0],
  ["<input>", "  A&B <c>  ", "A&B <c>", "A&amp;B &lt;c&gt;"],
  ["<select><option>1<option>2</select>", "2", "2", "2"],
  ["<p>x</p>", "y", "", "", 0],
])("%s is read as typed and as the bank takes it", (markup, written, typed, sent, ...amount) => {
  document.body.innerHTML = markup;
  const el = document.body.firstElementChild;
  writeValue(el, written);
  expect([readField(el), readFieldForBank(el), ...amount.map(() => readAmountField(el))]).toEqual([typed, sent, ...amount]);
});

test("a text with HTML characters stays the same however often it is edited", () => {
  document.body.innerHTML = '<input id="name">';
  writeValue("#name", "A&B");
  for (let edit = 0; edit < 3; edit++) writeValue("#name", readFieldForBank("name"));
  expect(document.querySelector("input")?.value).toBe("A&B");
  expect(readFieldForBank("name")).toBe("A&amp;B");
});

test("writing a value ticks a box and clearing unticks it, without a change event", () => {
  document.body.innerHTML = '<label><input type="checkbox" id="terms"></label>';
  const changed = vi.fn();
  document.body.addEventListener("change", changed, { once: true });
  writeValue("#terms", false);
  expect(document.querySelector(":checked")).not.toBeNull();
  clearElement("#terms");
  expect(document.querySelector(":checked")).toBeNull();
  expect(changed).not.toHaveBeenCalled();
});

test("blocks and lists show HTML only if it is safe", () => {
  document.body.innerHTML = '<ul id="list"></ul><div id="block"></div>';
  writeValue("#list", ["<b>one</b>", toSafeHtml("<b>two</b><script>x</script>")]);
  expect(document.querySelector("ul")?.innerHTML).toBe("<li>&lt;b&gt;one&lt;/b&gt;</li><li><b>two</b></li>");
  writeValue("#block", { html: "<img src=x onerror=alert(1)>" });
  expect(document.querySelector("#block *")).toBeNull();
});

test("the values of fields aren't logged", () => {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  document.body.innerHTML = '<input type="password" id="pin">';
  writeValue("#pin", "135790");
  expect(JSON.stringify(log.mock.calls)).not.toContain("135790");
  log.mockRestore();
});
