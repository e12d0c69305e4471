import { beforeEach, expect, test } from "vitest";
import { i18n } from "../../texts/texts.ts";
import texts from "../../texts/vi/index.ts";
import { historyPeriodProblem, sortMovements } from "./history.ts";

beforeEach(() => {
  i18n.i18nData = texts;
});

test.each([
  ["05/03/2024", "02/04/2024", undefined],
  ["02/04/2024", "05/03/2024", "Ngày kết thúc"],
  ["02/04/2024", "02/04/2024", undefined],
  ["01/01/2024", "31/07/2024", undefined],
  ["31/01/2024", "01/08/2024", "6 tháng"],
  ["15/10/2023", "30/04/2024", undefined],
])("a history from %s to %s is allowed, or refused with the reason", (from, to, problem) => {
  if (problem) expect(historyPeriodProblem(from, to)).toContain(problem);
  else expect(historyPeriodProblem(from, to)).toBeUndefined();
});

test("the latest movement comes first, and the opening of the pot last, whatever its date", () => {
  const on = (transferDate: string, transType: string) => ({ transferDate, transType });
  const movements = [on("10/05/2024", "GGV"), on("02/06/2024", "MTK"), on("15/05/2024", "TL"), on("10/05/2024", "GGQ")];
  expect(sortMovements(movements).map(({ transType }) => transType)).toEqual(["TL", "GGV", "GGQ", "MTK"]);
});
