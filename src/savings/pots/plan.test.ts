import { beforeEach, expect, test } from "vitest";
import { i18n } from "../../texts/texts.ts";
import texts from "../../texts/vi/index.ts";
import { frequenciesForTerm, scheduleProblem, scheduleTexts, transferDays } from "./plan.ts";

beforeEach(() => {
  i18n.i18nData = texts;
});

test("each term allows its own frequencies of transfers", () => {
  const offered = (term: string) =>
    frequenciesForTerm(term)
      .map(({ label_item }) => label_item)
      .join();
  expect(["03", "06", "09", "15", "12", "7", "6"].map(offered)).toEqual([
    "1 tuần,1 tháng",
    "1 tuần,1 tháng,2 tháng",
    "1 tuần,1 tháng,3 tháng",
    "1 tuần,1 tháng,3 tháng",
    "1 tuần,1 tháng,2 tháng,3 tháng",
    "",
    "1 tuần,1 tháng,2 tháng",
  ]);
  expect([transferDays("WEEK").length, transferDays("MONTH").length, transferDays("").length]).toEqual([7, 31, 0]);
});

test.each([
  ["WEEK", "1", "TUE", "01 tuần/lần", "Thứ 3"],
  ["WEEK", "1", "Thứ 3", "01 tuần/lần", "Thứ 3"],
  ["WEEK", "1", "15", "01 tuần/lần", ""],
  ["MONTH", "3", "7", "03 tháng/lần", "07"],
  ["MONTH", "1", 25, "01 tháng/lần", "25"],
  ["MONTH", "", "7", "", ""],
])("a plan's texts say how often and when: %s %s on %s", (partialCycle, partialCycleUnit, partialDate, frequency, day) => {
  expect(scheduleTexts({ partialCycle, partialCycleUnit, partialDate })).toEqual({ frequency, day });
});

test.each([
  ["12", "MONTH", "2", "5", undefined],
  ["12", "MONTH", "2", "05", undefined],
  ["09", "MONTH", "2", "5", "kỳ hạn"],
  ["13", "WEEK", "1", "MON", "kỳ hạn"],
  ["constructor", "WEEK", "1", "MON", "kỳ hạn"],
  ["12", "WEEK", "1", "15", "ngày"],
  ["12", "WEEK", "1", "Thứ 3", undefined],
  ["12", "MONTH", "1", "MON", "ngày"],
  ["12", "MONTH", "1", "", "ngày"],
])(
  "a plan that doesn't fit its term or frequency is refused: over %s months, each %s %s on %s",
  (term, partialCycle, partialCycleUnit, partialDate, fault) => {
    const found = scheduleProblem(term, { partialCycle, partialCycleUnit, partialDate });
    if (fault) expect(found).toContain(fault);
    else expect(found).toBeUndefined();
  },
);
