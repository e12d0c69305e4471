import { expect, test } from "vitest";
import { deepCopy, readAnswer, restoreBankValues } from "./answer.ts";

test("an answer is read as texts, booleans, records and lists, however the bank has written it", () => {
  const nil = { "": "http://www.w3.org/2001/XMLSchema-instance", nil: "true" };
  const said = {
    digits: [{ id: 12, rate: 0.5, none: 0 }],
    empty: [null, {}, nil, ""],
    cells: ["Cộng", null, 393],
    record: { a: null, b: {}, c: { nil: "true" }, d: [], e: { nil: "true", "": nil[""] }, f: { type: "xs:string", nil: "true" } },
    kept: { truth: false, text: " 007", nil: "false" },
  };
  expect(structuredClone(readAnswer({ resultCode: 0, ...said }))).toEqual({
    resultCode: "0",
    digits: [{ id: "12", rate: "0.5", none: "0" }],
    empty: [],
    cells: ["Cộng", "", "393"],
    record: { a: "", b: "", c: "", d: [], e: "", f: "" },
    kept: { truth: false, text: " 007", nil: "false" },
  });
  expect(said.record.a).toBeNull();
});

interface Carried {
  b?: string;
  more?: string;
  list?: { c: string } | { c: string }[];
}

/** In each row, the app changes a record before it sends it. `becomes` then stands in place of `part` in the record's JSON text. */
test.each<[what: string, change: (read: Carried) => object, part: string | RegExp, becomes: string]>([
  ["only carried", (read) => read, "", ""],
  ["copied", (read) => deepCopy({ ...read }), "", ""],
  ["a field changed", (read) => ({ ...read, b: "5" }), '"b":null', '"b":"5"'],
  ["one added", (read) => ({ more: "1", ...read }), /$/, ',"more":"1"'],
  ["one left out", ({ b: _, ...read }) => read, '"b":null,', ""],
  [
    "a record in it changed",
    (read) => ({ ...read, list: [read.list].flat().map((one) => ({ ...one, d: 2 })) }),
    "0.5",
    '0.5,"d":2',
  ],
])("a record goes back to the bank in its original form, except for what has changed: %s", (_, change, part, becomes) => {
  const came = { z: 12, b: null, a: { nil: "true" }, list: { no: null, c: 0.5 }, text: "007", rows: [null, { x: {} }] };
  const request = { header: { id: 1 }, carried: change(readAnswer<Carried>(came)) };
  const fields = JSON.stringify({ ...came, a: "" })
    .slice(1, -1)
    .replace(part, becomes);
  expect(JSON.stringify(restoreBankValues(request))).toBe(`{"header":{"id":1},"carried":{${fields}}}`);
});
