import { createServer, type Plugin } from "vite";

const LANGUAGES = ["vi", "en"];
const START = "vi";

/**
 * Makes the two translation tables, which the page fetches at run time, from their typed sources. The built page holds the few
 * texts that every start needs, as fetching them would delay a slow phone.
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
          .ssrLoadModule(sourceOf(language))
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
      for (const language of LANGUAGES) tables[language] = asPlainJson((await reader.ssrLoadModule(sourceOf(language))).default);
      textsOfStart = asPlainJson((await reader.ssrLoadModule(sourceOf(START))).atOnce);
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

/**
 * Returns a table as JSON with escapes for letters beyond ASCII and for "<", which could end a script element. A web view reads
 * that in half the time.
 */
const asPlainJson = (table: object): string =>
  JSON.stringify(table).replace(/[<\u0080-\uffff]/g, (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, "0")}`);

const sourceOf = (language: string) => `/src/texts/${language}/index.ts`;
