// Fails if the app uses a browser feature that the oldest web views lack. The compiler finds the browser's functions and properties in
// the code, and MDN's tables say since which version each feature exists.
import { readdirSync, readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join, relative } from "node:path";
import { SyntaxKind } from "typescript/ast";
import { API } from "typescript/sync";
import { OLDEST_WEB_VIEWS, OPTIONAL_FEATURES } from "./oldest.mjs";

const { api, css, javascript } = createRequire(import.meta.url)("@mdn/browser-compat-data");
const { builtins, regular_expressions } = javascript;
const root = process.cwd();

const used = new Map([...usedInStyles(), ...usedInCode()]);
for (const [name, { file, tables }] of used) {
  const known = tables.filter((table) => table?.__compat);
  if (known.length === 0 || !known.every(isMissing) || OPTIONAL_FEATURES.includes(name)) continue;
  console.error(`${file}: the oldest web views have no ${name.replace("__type.", "")} (tools/oldest.mjs)`);
  process.exitCode = 1;
}

function isMissing({ __compat }) {
  return Object.entries(OLDEST_WEB_VIEWS).some(([browser, oldest]) => {
    const hasFeature = ({ version_added: since, version_removed: until, prefix, flags }) =>
      since && !prefix && !flags && parseVersion(since) <= oldest && !(until && parseVersion(until) <= oldest);
    return ![__compat.support[browser]].flat().some(hasFeature);
  });
}

/** Returns the number of a version. "≤37" is 37. */
function parseVersion(text) {
  return Number.parseFloat(text.replace("≤", ""));
}

function* usedInCode() {
  const compiler = new API({ cwd: root });
  const [{ program, checker }] = compiler.createSnapshot({ openProjects: [join(root, "tsconfig.json")] }).getProjects();
  for (const path of program.getSourceFileNames()) {
    const file = relative(root, path);
    if (!/^src.*(?<!\.test)\.ts$/.test(file)) continue;
    const names = [];
    const patterns = [];
    const visit = (node) => {
      if (node.kind === SyntaxKind.Identifier) names.push(node);
      if (node.kind === SyntaxKind.RegularExpressionLiteral) patterns.push(node.text);
      node.forEachChild(visit);
    };
    visit(program.getSourceFile(path));
    // A browser without lookbehind can't load a file that contains it
    if (patterns.some((pattern) => /\(\?<[=!]/.test(pattern))) {
      yield ["lookbehind", { file, tables: [regular_expressions.lookbehind_assertion] }];
    }
    for (const symbol of checker.getSymbolAtLocation(names)) {
      if (!/\/lib\.[\w.]+\.d\.ts$/.test(symbol?.declarations[0]?.path ?? "")) continue;
      const owner = symbol.getParent()?.name.replace(/^Readonly(?=Array|Map|Set)|Constructor$/g, "") ?? "Window";
      yield [`${owner}.${symbol.name}`, { file, tables: tablesOf(owner, symbol.name) }];
    }
  }
  compiler.close();
}

function tablesOf(owner, name) {
  if (owner === "CSSStyleProperties") return [css.properties[name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)]];
  if (owner === "Window") return [api[name], api.Window[name], builtins[name]];
  // Static functions such as AbortSignal.any are declared without their class's name
  if (owner === "__type") return Object.values(api).map((kind) => kind[`${name}_static`]);
  const kind = api[owner] ?? builtins[owner] ?? api[owner.toLowerCase()];
  const own = kind?.[name] ?? kind?.[`${name}_static`];
  // Functions that several kinds of nodes share are in the tables of each kind
  return own ? [own] : Object.values(api).map((other) => other[name]);
}

function* usedInStyles() {
  const files = ["public", "src"].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: "utf8" }).map((file) => join(folder, file)),
  );
  for (const file of files.filter((name) => name.endsWith(".css"))) {
    // Styles inside @supports apply only where the feature exists
    const styles = readFileSync(file, "utf8").replace(/\/\*.*?\*\/|@supports.*?\n}/gs, "");
    const find = (pattern, tablesOfName) =>
      Array.from(styles.matchAll(pattern), ([, name]) => [name, { file, tables: tablesOfName(name) }]);
    yield* find(/(?<=[{;]\s*)([a-z][a-z-]+)(?=:)/g, (name) => [css.properties[name]]);
    yield* find(/@([a-z-]+)/g, (name) => [css["at-rules"][name]]);
    yield* find(/:([a-z-]+)/g, (name) => [css.selectors[name]]);
    yield* find(/([a-z-]+)\(/g, (name) => [css.types[name], css.types.color[name]]);
  }
}
