import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";

const SHEET = "icons.svg";
/** The size of an icon's drawing area, and the gap that keeps the next icon's edge out of it. */
const SIZE = 24;
const GAP = 8;

/**
 * Joins the icons of a built style sheet into one SVG file in `folder`, and returns the style sheet that uses this file. A browser makes a
 * document for each SVG file, which delays pages on a cheap phone.
 */
export async function joinIcons(css: string, folder: string): Promise<string> {
  const names = [...new Set(Array.from(css.matchAll(/--i: url\("..\/ic\/([^"]+)"\)/g), ([, name = ""]) => name))];
  const icons = await Promise.all(names.map((name) => readFile(join(folder, "ic", name), "utf8")));
  const step = SIZE + GAP;
  const placed = icons.map((icon, i) => icon.replace("<svg ", `<svg y="${i * step}" `));
  const size = `width="${SIZE}" height="${names.length * step - GAP}"`;
  await writeFile(join(folder, "ic", SHEET), `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${placed.join("")}</svg>`);
  const joined = css
    .replace(/--i: url\("..\/ic\/([^"]+)"\)/g, (_, name) => `--i: ${(names.indexOf(name) / (names.length - 1)) * 100}%`)
    .replaceAll("var(--i) center / contain", `url("../ic/${SHEET}") 0 var(--i) / 100% auto`);
  // The icon would be there in development, but not in the build
  const stray = /--i: url.*|var\(--i\)(?! \/ 100%).*/.exec(joined);
  if (stray) throw new Error(`An icon is written in a way that can't be joined: ${stray[0]}`);
  return joined;
}
