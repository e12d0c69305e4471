import { readFileSync } from "node:fs";
import { readdir, readFile, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Plugin } from "vite";
import { HOTLINE } from "../src/core/hotline.ts";

const PARTS = "view/parts";
/** The file with all views, which the page loads when it has nothing else to do. */
const ALL_VIEWS = "views.json";

/**
 * Fills shared parts into the views and the page, such as the source or the receipt. `view/parts/source.html` replaces
 * `<include part="source" page="payElectricQueryPage"></include>`. In the part, `{page}` becomes the attribute's value, and `{name=text}`
 * becomes "text" if the attribute `name` is missing. `{hotline}` becomes the number of the support hotline everywhere.
 */
export function fillSharedViewParts(): Plugin {
  let publicFolder = "";
  let outFolder = "";
  return {
    name: "shared-view-parts",
    configResolved(config) {
      publicFolder = config.publicDir;
      outFolder = join(config.root, config.build.outDir);
      if (config.build.outDir.startsWith("/")) outFolder = config.build.outDir;
    },
    transformIndexHtml: { order: "pre", handler: (html) => fillParts(html, publicFolder) },
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const path = request.url?.split("?")[0] ?? "";
        // In development the page loads each view on its own, so that changes show at once
        if (path === `/${ALL_VIEWS}`) return response.end("{}");
        if (!/^\/(view|pages)\/[\w/-]+\.html$/.test(path)) return next();
        readFile(join(publicFolder, path), "utf8").then(
          (view) => response.setHeader("Content-Type", "text/html").end(fillParts(view, publicFolder)),
          () => response.writeHead(404).end(),
        );
      });
    },
    async writeBundle() {
      const views: Record<string, string> = {};
      for (const file of await readdir(outFolder, { recursive: true })) {
        if (!/^(view|pages)[\\/].*\.html$/.test(file) || file.startsWith(join(PARTS, "/"))) continue;
        const path = join(outFolder, file);
        const view = fillParts(await readFile(path, "utf8"), publicFolder);
        await writeFile(path, view);
        views[file.replaceAll("\\", "/")] = view;
      }
      await writeFile(join(outFolder, ALL_VIEWS), JSON.stringify(views));
      await rm(join(outFolder, PARTS), { recursive: true, force: true });
    },
  };
}

/** Returns markup with its shared parts and the hotline filled in. */
function fillParts(markup: string, folder: string): string {
  return fillHotline(markup).replace(/<include ([^>]*)><\/include>/g, (_, attributes: string) => {
    const values = Object.fromEntries([...attributes.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, name, value]) => [name, value]));
    const part = readFileSync(join(folder, PARTS, `${values.part}.html`), "utf8");
    const filled = part.replace(/\{([a-z][\w-]*)(?:=([^{}]*))?\}/g, (whole, name: string, text) => values[name] ?? text ?? whole);
    return fillParts(filled, folder);
  });
}

const fillHotline = (markup: string): string =>
  markup.replaceAll("tel:{hotline}", `tel:${HOTLINE.replaceAll(" ", "")}`).replaceAll("{hotline}", HOTLINE);
