import { createServer, type Plugin } from "vite";

const LANGUAGES = ["vi", "en"];
const START_LANGUAGE = "vi";

/**
 * Makes the two translation tables, which the page loads when it runs, from their sources in src/texts/. Writes the few texts that every
 * start needs into the built page, as loading them would delay a slow phone.
 */
export function makeTranslationTables(): Plugin {
  let tables: Record<string, string> = {};
  let textsOfStart = "";
  return {
    name: "translation-tables",
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const language = /\/i18n\/(\w+)\/translation\.json$/.exec(request.url?.split("?")[0] ?? "")?.[1];
        if (!language || !LANGUAGES.includes(language)) return next();
        server
          .ssrLoadModule(getSourcePath(language))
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
      for (const language of LANGUAGES)
        tables[language] = writeAsciiJson((await reader.ssrLoadModule(getSourcePath(language))).default);
      textsOfStart = writeAsciiJson((await reader.ssrLoadModule(getSourcePath(START_LANGUAGE))).atOnce);
      await reader.close();
    },
    generateBundle() {
      for (const [language, source] of Object.entries(tables)) {
        this.emitFile({ type: "asset", fileName: `i18n/${language}/translation.json`, source });
      }
    },
    transformIndexHtml: () =>
      textsOfStart && [
        {
          tag: "script",
          attrs: { type: "application/json", id: `texts-${START_LANGUAGE}` },
          children: textsOfStart,
          injectTo: "body",
        },
      ],
  };
}

/** Returns a table as JSON in plain ASCII, which a web view reads in half the time. Escapes "<", too, which could end a script element. */
const writeAsciiJson = (table: object): string =>
  JSON.stringify(table).replace(/[<\u0080-\uffff]/g, (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, "0")}`);

const getSourcePath = (language: string) => `/src/texts/${language}/index.ts`;
