import { readFileSync } from "node:fs";
import { readdir, readFile, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Plugin } from "vite";
import { HOTLINE } from "../src/core/hotline.ts";

const PARTS = "view/parts";
/** Every view once more, for the page to fetch when it has nothing else to do. */
const ALL_VIEWS = "views.json";

/**
 * Many screens hold the same blocks (source of funds, provider, result table). A view file names such a block as
 * `<include part="source" page="payElectricQueryPage"></include>`: the markup of `view/parts/source.html` takes its place, with
 * `{page}` and every other attribute of that name filled in; `{name=words}` are the words when there is no such attribute. The
 * hosting page may do the same. `{hotline}` is the number of the support hotline, wherever it stands.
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
        // In development each view is read afresh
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
