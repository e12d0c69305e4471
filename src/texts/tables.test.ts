import { expect, test } from "vitest";
import english from "./en/index.ts";
import vietnamese from "./vi/index.ts";

const vi = new Map(Object.entries(vietnamese));
const en = new Map(Object.entries(english));

/** The parts of a text that code relies on in every language. */
const SHAPE = {
  placeholders: (text: string) => [...new Set(text.match(/\{\d\}|#number#/g))].sort(),
  "outer spaces": (text: string) => [/^\s*/.exec(text)?.[0], /\s*$/.exec(text)?.[0]],
  tags: (text: string) => (text.match(/<\/?\w+/g) ?? []).sort(),
  ids: (text: string) => text.match(/\bid="[^"]*"/g),
};

/** Texts whose English has other tags than the Vietnamese: bold lead words, or a line above a notice. */
const OWN_TAGS = ["auto_payment.instruction_bill", "auto_payment.instruction_transfer", "au.verifyNotePhone"];

test("both tables have the same keys, with texts of the same form", () => {
  const onlyEnglish = [...en.keys()].filter((key) => !vi.has(key));
  expect(onlyEnglish).toEqual(["bankService.savings.TermDeposit.pennivoaccountinfomation"]);
  for (const [key, text] of vi) {
    for (const [what, of] of Object.entries(SHAPE)) {
      if (what === "tags" && OWN_TAGS.includes(key)) continue;
      expect(of(en.get(key) ?? "(missing)"), `${what} of ${key}`).toEqual(of(text));
    }
  }
});

test("a text is empty or missing only where the app expects that", () => {
  for (const table of [vi, en]) {
    const keys = [...table.keys()];
    expect(keys.filter((key) => !table.get(key)).sort()).toEqual(["wl.details", "wl.wlclientInitFailure"]);
    // For these keys the code has texts of its own
    expect(keys.filter((key) => ["common.closeReturn", "common.ok", "payment.amount"].includes(key))).toEqual([]);
  }
});

test("no text contains a script or a style", () => {
  for (const [key, text] of [...vi, ...en]) expect(text, key).not.toMatch(/<[^>]*\s(on\w+|style)\s*=|javascript:/i);
});
