import { expect, test } from "vitest";

const FEATURES = ["payment", "book", "accounts", "savings", "credit", "notices", "wallet", "settings", "voting"];
/** A folder imports from the rows above its own. */
const ROWS = [
  ["platform"],
  ["core"],
  ["native"],
  ["texts"],
  ["screen"],
  ["session"],
  ["backend"],
  ["guide"],
  ["funds"],
  ["customer"],
  FEATURES,
  ["outside"],
  ["entry"],
];

const sources = import.meta.glob<string>("/src/*/**/*.ts", { query: "?raw", import: "default", eager: true });

const folderOf = (path: string) => path.split("/")[2] ?? "";
const rowOf = (path: string) => ROWS.findIndex((row) => row.includes(folderOf(path)));

test("imports run one way", () => {
  const wrong: string[] = [];
  for (const [path, code] of Object.entries(sources)) {
    if (path.endsWith(".test.ts")) continue;
    if (rowOf(path) < 0) {
      wrong.push(`${path}: its folder stands in no row above`);
      continue;
    }
    for (const [, written = ""] of code.matchAll(/^(?:import|export|\}) (?:.*from )?"(\.[^"]+)"/gm)) {
      const target = new URL(written, `file://${path}`).pathname;
      // The type of the text keys is the one thing that everybody may name
      if (folderOf(target) === folderOf(path) || target.endsWith("/texts/keys.ts")) continue;
      if (rowOf(target) >= rowOf(path)) wrong.push(`${path} imports ${target}`);
    }
  }
  expect(Object.keys(sources).length).toBeGreaterThan(20);
  expect(wrong).toEqual([]);
});
