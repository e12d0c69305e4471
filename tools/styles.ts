import { readFile, rm, writeFile } from "node:fs/promises";
import { join, resolve } from "node:path";
import type { Plugin } from "vite";

const LINKS = /(?:<link rel="stylesheet" href="[^"]+">\s*)+/;

/** Whoever writes styles has a file for each matter. The page as it ships has one for all: every request delays its start. */
export function oneStyleSheet(): Plugin {
  let folder = "";
  return {
    name: "one-style-sheet",
    apply: "build",
    configResolved({ root, build }) {
      folder = resolve(root, build.outDir);
    },
    async writeBundle() {
      const page = join(folder, "index.html");
      const html = await readFile(page, "utf8");
      const links = LINKS.exec(html)?.[0] ?? "";
      const [first = "", ...others] = Array.from(links.matchAll(/href="([^"]+)"/g), ([, path = ""]) => path);
      const sheets = await Promise.all([first, ...others].map((path) => readFile(join(folder, path), "utf8")));
      await writeFile(join(folder, first), sheets.join("\n"));
      await writeFile(page, html.replace(links, `<link rel="stylesheet" href="${first}">\n`));
      for (const path of others) await rm(join(folder, path));
    },
  };
}
