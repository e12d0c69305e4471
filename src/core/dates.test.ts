import { afterEach, expect, test, vi } from "vitest";
import * as dates from "./dates.ts";

const { formatDate, parseDate, countMonths } = dates;

afterEach(() => void vi.useRealTimers());

test("formatNow returns the current time in every format", () => {
  vi.useFakeTimers({ now: new Date(2021, 2, 5, 9, 7, 3) });
  expect(dates.formatNow()).toEqual({
    monthYear: "03/2021",
    date: "05/03/2021",
    time: "09:07:03",
    timeshow: "09:07",
    datetime: "09:07:03 05/03/2021",
    datetimeshow: "05/03/2021 - 09:07:03",
    standardDate: "2021-03-05",
    datetimeshowhh: "09:07:03 - 05/03/2021",
  });
  expect(dates.formatDay(dates.getDateDaysAgo(7))).toBe("26/02/2021");

  vi.setSystemTime(Date.UTC(2025, 1, 3, 5, 7, 9, 4));
  expect(dates.getClientTime()).toBe("20250203050709.004");
});

test("a text is read as a date, the 31st of a short month as the 1st of the next", () => {
  expect(parseDate("31/04/2021")).toEqual(new Date(2021, 4, 1));
  for (const wrong of ["31-04-2021", "/04/2021", "1/4/", "a/b/c", undefined])
    expect(formatDate(parseDate(wrong), "dd/MM/yyyy"), wrong).toBe("NaN/NaN/NaN");
});

test("countMonths counts calendar months", () => {
  const [eve, newYear] = [new Date(2020, 11, 31, 23, 59), new Date(2021, 0, 1, 0, 1)];
  expect([countMonths(eve, newYear), countMonths(newYear, eve), countMonths(newYear, new Date(2021, 11, 31))]).toEqual([
    1, 0, 11,
  ]);
});
