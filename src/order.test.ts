import { expect, test } from "vitest";

const FEATURES = ["payment", "book", "accounts", "savings", "credit", "notices", "wallet", "settings", "voting"];
/** The folders of src. Each may import only from the rows above its own. */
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

const imports = Object.entries(sources)
  .filter(([path]) => !path.endsWith(".test.ts"))
  .flatMap(([path, code]) =>
    Array.from(code.matchAll(/^(?:import|export|\}) (?:.*from )?"(\.[^"]+)"/gm), ([, written = ""]) => ({
      path,
      target: new URL(written, `file://${path}`).pathname,
    })),
  );

test("a folder imports only from the folders above it", () => {
  expect(imports.length).toBeGreaterThan(1000);
  const unplaced = Object.keys(sources).filter((path) => rowOf(path) < 0);
  expect(unplaced, "ROWS lacks their folder; a new feature's belongs in FEATURES").toEqual([]);
  // Every folder may import the type of the text keys
  const wrong = imports.filter(
    ({ path, target }) =>
      folderOf(target) !== folderOf(path) && !target.endsWith("/texts/keys.ts") && rowOf(target) >= rowOf(path),
  );
  expect(wrong, "move what both need to a row above them, or call it by name (core/names)").toEqual([]);
});

/** Pairs of subfolders that still import from each other. Don't add any; remove a pair once it is untangled. */
const KNOTS = ["savings/opening savings/pots", "voting/candidates voting/competitions", "voting/candidates voting/votes"];

test("no two subfolders import from each other, except for the known pairs", () => {
  const partOf = (path: string) => /^\/src\/(\w+\/\w+)\//.exec(path)?.[1];
  const needs = new Set<string>();
  for (const { path, target } of imports) {
    const [from, to] = [partOf(path), partOf(target)];
    if (from && to && from !== to && folderOf(path) !== "outside") needs.add(`${from} ${to}`);
  }
  const knots = [...needs].filter((need) => {
    const [from = "", to = ""] = need.split(" ");
    return from < to && needs.has(`${to} ${from}`);
  });
  expect(knots.sort(), "move what both need to a file beside the two folders").toEqual(KNOTS);
});

test("no other file exports a name that a shared folder exports, so that editors import the right one", () => {
  const shared = ROWS.slice(0, ROWS.indexOf(FEATURES)).flat();
  const offered = new Map<string, string[]>();
  for (const [path, code] of Object.entries(sources)) {
    // Files of published names share their exports' names, and so do the two languages of the texts
    if (/\.test\.ts$|^\/src\/(texts|outside)\/|\/names(ToCome)?\.ts$/.test(path)) continue;
    for (const [, name = ""] of code.matchAll(/^export (?:async )?(?:function|const|interface|type|class) (\w+)/gm)) {
      offered.set(name, [...new Set([...(offered.get(name) ?? []), path])]);
    }
  }
  expect(offered.size).toBeGreaterThan(500);
  const twice = [...offered].filter(([, paths]) => paths.length > 1 && paths.some((path) => shared.includes(folderOf(path))));
  expect(twice, "give one of them another name").toEqual([]);
});
