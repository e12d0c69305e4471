import { readFileSync } from "node:fs";
import { readdir, readFile, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Plugin } from "vite";
import { HOTLINE } from "../src/core/hotline.ts";

const PARTS = "view/parts";
/** All views in one file, which the page fetches when it has nothing else to do. */
const ALL_VIEWS = "views.json";

/**
 * Fills shared blocks into the views, such as the source of funds or the result table. A view names one as
 * `<include part="source" page="payElectricQueryPage"></include>`, and gets the markup of `view/parts/source.html` in its place.
 * There `{page}` and every other attribute is filled in, and `{name=words}` has `words` if the attribute is missing. The hosting
 * page may use blocks, too. `{hotline}` is the number of the support hotline everywhere.
 */
export function sharedViewParts(): Plugin {
  let publicFolder = "";
  let outFolder = "";
  return {
    name: "shared-view-parts",
    configResolved(config) {
      publicFolder = config.publicDir;
      outFolder = join(config.root, config.build.outDir);
      if (config.build.outDir.startsWith("/")) outFolder = config.build.outDir;
    },
    transformIndexHtml: { order: "pre", handler: (html) => withParts(html, publicFolder) },
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const path = request.url?.split("?")[0] ?? "";
        // In development each view is read anew
        if (path === `/${ALL_VIEWS}`) return response.end("{}");
        if (!/^\/(view|pages)\/[\w/-]+\.html$/.test(path)) return next();
        readFile(join(publicFolder, path), "utf8").then(
          (view) => response.setHeader("Content-Type", "text/html").end(withParts(view, publicFolder)),
          () => response.writeHead(404).end(),
        );
      });
    },
    async writeBundle() {
      const views: Record<string, string> = {};
      for (const file of await readdir(outFolder, { recursive: true })) {
        if (!/^(view|pages)[\\/].*\.html$/.test(file) || file.startsWith(join(PARTS, "/"))) continue;
        const path = join(outFolder, file);
        const view = withParts(await readFile(path, "utf8"), publicFolder);
        await writeFile(path, view);
        views[file.replaceAll("\\", "/")] = view;
      }
      await writeFile(join(outFolder, ALL_VIEWS), JSON.stringify(views));
      await rm(join(outFolder, PARTS), { recursive: true, force: true });
    },
  };
}

/** Returns markup with its blocks and the hotline filled in. */
function withParts(markup: string, folder: string): string {
  return withHotline(markup).replace(/<include ([^>]*)><\/include>/g, (_, attributes: string) => {
    const values = Object.fromEntries([...attributes.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, name, value]) => [name, value]));
    const part = readFileSync(join(folder, PARTS, `${values.part}.html`), "utf8");
    const filled = part.replace(
      /\{([a-z][\w-]*)(?:=([^{}]*))?\}/g,
      (whole, name: string, words) => values[name] ?? words ?? whole,
    );
    return withParts(filled, folder);
  });
}

const withHotline = (markup: string): string =>
  markup.replaceAll("tel:{hotline}", `tel:${HOTLINE.replaceAll(" ", "")}`).replaceAll("{hotline}", HOTLINE);
