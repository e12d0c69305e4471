import { createServer, type Plugin } from "vite";

const LANGUAGES = ["vi", "en"];
const START = "vi";

/**
 * Writes the two translation tables, which the page fetches at run time, from their typed sources. The built page carries the
 * few texts that every start needs along, as fetching them would keep a slow phone waiting.
 */
export function translationTables(): Plugin {
  let tables: Record<string, string> = {};
  let textsOfStart = "";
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
    async buildStart() {
      if (this.environment.mode !== "build") return;
      const reader = await createServer({
        configFile: false,
        logLevel: "error",
        server: { middlewareMode: true, ws: false },
        appType: "custom",
      });
      tables = {};
      for (const language of LANGUAGES) tables[language] = asPlainJson((await reader.ssrLoadModule(source(language))).default);
      textsOfStart = asPlainJson((await reader.ssrLoadModule(source(START))).atOnce);
      await reader.close();
    },
    generateBundle() {
      for (const [language, source] of Object.entries(tables)) {
        this.emitFile({ type: "asset", fileName: `i18n/${language}/translation.json`, source });
      }
    },
    transformIndexHtml: () =>
      textsOfStart && [
        { tag: "script", attrs: { type: "application/json", id: `texts-${START}` }, children: textsOfStart, injectTo: "body" },
      ],
  };
}

/** Letters beyond ASCII, and what could end a script element, stand as escapes: a web view also reads that in half the time. */
const asPlainJson = (table: object): string =>
  JSON.stringify(table).replace(/[<\u0080-\uffff]/g, (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, "0")}`);

const source = (language: string) => `/src/texts/${language}/index.ts`;
