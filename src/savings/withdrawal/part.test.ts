import { expect, test } from "vitest";
import { interestOnPart, partialAmountProblem } from "./part.ts";

test.each([
  [730, "5", "01/01/2026", "11/04/2026", 10],
  [100, "5", "01/01/2026", "02/03/2026", 0.8219],
  [500, "0.2", "02/01/2026", "01/01/2026", -0.0027],
])("a part earns interest for its days: %d at %s%% a year, %s to %s", (amount, rate, intStartDate, accountingDate, interest) => {
  expect(interestOnPart(amount, { rate, intStartDate, accountingDate })).toBeCloseTo(interest, 4);
});

test("a partial withdrawal must be a multiple of the step, and less than the whole deposit", () => {
  const deposit = { flexLimitAmount: "50", tdAmount: "500" };
  expect(partialAmountProblem(250, deposit)).toBeUndefined();
  expect([0, 255, 500].map((amount) => partialAmountProblem(amount, deposit)?.slice(0, 30))).toEqual([
    "Quý khách vui lòng nhập số tiề",
    "Số tiền tất toán phải là bội s",
    "Số tiền tất toán một phần phải",
  ]);
  expect(partialAmountProblem(250, { tdAmount: "500" })).toContain("bội số");
});
