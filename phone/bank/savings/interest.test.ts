import { expect, test } from "vitest";
import { daysBetween, endOfTerm, interestOn, type Term } from "./interest.ts";

const date = (text: string) => new Date(`${text}T00:00`);

test.each([
  ["2026-12-25", { length: 6, unit: "M" }, 5.6, "2027-06-25", 1_396_164],
  ["2026-12-25", { length: 12, unit: "M" }, 6.1, "2027-12-25", 3_050_000],
  ["2027-08-31", { length: 6, unit: "M" }, 5.6, "2028-02-29", 1_396_164],
  ["2026-12-25", { length: 2, unit: "W" }, 0.5, "2027-01-08", 9_589],
] as [string, Term, number, string, number][])(
  "50,000,000 earns the right interest from %s for %o at %d%% a year",
  (from, term, rate, end, interest) => {
    const since = date(from);
    const until = endOfTerm(since, term);
    expect(daysBetween(date(end), until)).toBe(0);
    expect(interestOn({ amount: 50_000_000, since, rate }, until)).toBe(interest);
  },
);
