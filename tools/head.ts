import { readFile, rm, writeFile } from "node:fs/promises";
import { join, resolve } from "node:path";
import type { Plugin } from "vite";
import { joinIcons } from "./icons.ts";

const LINKS = /<link rel="stylesheet"[^>]* href="([^"]+)">\s*/g;

/**
 * Makes the built page start faster. Joins all style sheets into one, as each request delays the start. Writes letters beyond ASCII as
 * references. Makes the browser draw only after the script has run, as the splash screen covers the page until then.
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
      await writeFile(
        page,
        escapeNonAscii(withOneSheet).replace('<script type="module"', '<script blocking="render" type="module"'),
      );
    },
  };
}

/** Writes letters beyond ASCII as references, as a browser decodes plain ASCII many times faster. */
const escapeNonAscii = (html: string) => html.replace(/[\u{80}-\u{10ffff}]/gu, (letter) => `&#${letter.codePointAt(0)};`);
