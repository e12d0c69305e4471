/*
 * Checks that markup from other modules gets its switches and amount fields both when it is there
 * before `startModuleViews` and when it is added afterwards.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { fakeNative } from "../../phone/fakeNative.ts";
import { showPage } from "../platform/documentPages.ts";
import { startModuleViews } from "./moduleViews.ts";

const VIEW = `<input class="autoNumber1 autoRound">
  <select data-role=flipswitch><option>off</option><option selected>on</option></select>`;

test("classes and attributes of other modules' views work in pages that are loaded already and in later ones", async () => {
  fakeNative();
  document.body.innerHTML = `<div data-role=page id=here>${VIEW}</div>`;
  startModuleViews();
  // Added after the start, so a single pass over the document at startup would miss it.
  document.body.insertAdjacentHTML("beforeend", `<div data-role=page id=later>${VIEW}</div>`);
  for (const id of ["here", "later"]) {
    showPage(id);
    expect(document.querySelectorAll(`#${id} .ui-flipswitch-active`)).toHaveLength(1);
    const amount = document.querySelector(`#${id} input`) as HTMLInputElement;
    const changed = vi.fn();
    amount.addEventListener("change", changed);
    await userEvent.type(amount, "1234500");
    amount.blur();
    // Leaving the field rounds 1234500 to thousands and groups the digits, and listeners must
    // still get a change event.
    expect([amount.value, changed.mock.calls.length > 0]).toEqual(["1,235,000", true]);
  }
});
