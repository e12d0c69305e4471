import { expect, test } from "vitest";
import { readAnswer } from "./answer.ts";

test("an answer holds texts, truth values, records and lists of records, however it was written", () => {
  const said = {
    digits: [{ id: 12, rate: 0.5, none: 0 }],
    empty: [null, {}, { nil: "true" }, ""],
    cells: ["Cộng", null, 393],
    record: { a: null, b: {}, c: { nil: "true" }, d: [] },
    kept: { truth: false, text: " 007", nil: "true" },
  };
  expect(readAnswer({ resultCode: 0, ...said })).toEqual({
    resultCode: "0",
    digits: [{ id: "12", rate: "0.5", none: "0" }],
    empty: [],
    cells: ["Cộng", "", "393"],
    record: { a: "", b: "", c: "", d: [] },
    kept: { truth: false, text: " 007", nil: "true" },
  });
  expect(said.record.a).toBeNull();
});
