import { readFile, rm, writeFile } from "node:fs/promises";
import { join, resolve } from "node:path";
import type { Plugin } from "vite";
import { joinIcons } from "./icons.ts";

const LINKS = /<link rel="stylesheet"[^>]* href="([^"]+)">\s*/g;

/**
 * Makes the built page start faster: it joins all style sheets into one, writes letters beyond ASCII as references, and lets the
 * browser draw only once the script has run. Each request delays the start, a later style sheet makes the browser style all pages
 * again, and until the script has run the splash screen covers all.
 */
export function speedUpStart(): Plugin {
  let folder = "";
  return {
    name: "quick-head",
    apply: "build",
    configResolved({ root, build }) {
      folder = resolve(root, build.outDir);
    },
    async writeBundle() {
      const page = join(folder, "index.html");
      const html = await readFile(page, "utf8");
      const [first = "", ...others] = Array.from(html.matchAll(LINKS), ([, path = ""]) => path);
      const sheets = await Promise.all([first, ...others].map((path) => readFile(join(folder, path), "utf8")));
      const styles = sheets.join("\n").replace(/\/\*.*?\*\//gs, "");
      await writeFile(join(folder, first), await joinIcons(styles, folder));
      for (const path of others) await rm(join(folder, path));
      const withOneSheet = html.replace(LINKS, "").replace("</title>", `</title>\n<link rel="stylesheet" href="${first}">`);
      await writeFile(page, asAscii(withOneSheet).replace('<script type="module"', '<script blocking="render" type="module"'));
    },
  };
}

/** Writes letters beyond ASCII as references. A page in plain ASCII is decoded many times faster. */
const asAscii = (html: string) => html.replace(/[\u{80}-\u{10ffff}]/gu, (sign) => `&#${sign.codePointAt(0)};`);
