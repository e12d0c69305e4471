import type { Plugin } from "vite";
import { createServer } from "vite";

const LANGUAGES = ["vi", "en"];

/** Writes the two translation tables, which the page fetches at run time, from their typed sources. */
export function translationTables(): Plugin {
  return {
    name: "translation-tables",
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const language = /\/i18n\/(\w+)\/translation\.json$/.exec(request.url?.split("?")[0] ?? "")?.[1];
        if (!language || !LANGUAGES.includes(language)) return next();
        server
          .ssrLoadModule(source(language))
          .then((table) => response.setHeader("Content-Type", "application/json").end(JSON.stringify(table.default)), next);
      });
    },
    async generateBundle() {
      const reader = await createServer({
        configFile: false,
        logLevel: "error",
        server: { middlewareMode: true },
        appType: "custom",
      });
      for (const language of LANGUAGES) {
        const table = await reader.ssrLoadModule(source(language));
        this.emitFile({ type: "asset", fileName: `i18n/${language}/translation.json`, source: JSON.stringify(table.default) });
      }
      await reader.close();
    },
  };
}

const source = (language: string) => `/src/texts/${language}/index.ts`;
