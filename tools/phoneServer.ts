import { rmSync } from "node:fs";
import { readFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { extname, join, normalize } from "node:path";
import { build, type Plugin } from "vite";

const TYPES: Record<string, string> = {
  ".html": "text/html",
  ".js": "text/javascript",
  ".css": "text/css",
  ".json": "application/json",
  ".svg": "image/svg+xml",
  ".wasm": "application/wasm",
};

/** Adds the script that connects the page with the stand-in phone, before any script of the page. */
const withDoor = (html: string) => html.replace("<head>", '<head><script src="/phone/door.js"></script>');

/** In development a feature's styles are added as an element, which the page's policy allows only with this mark. */
const STYLE_MARK = "development";
const withMark = (html: string) => html.replace("style-src 'self'", `style-src 'self' 'nonce-${STYLE_MARK}'`);

/** Connects the page with the stand-in phone in development. What ships never has this. */
export function phoneDoor(): Plugin {
  return {
    name: "phone-door",
    apply: "serve",
    config: () => ({ html: { cspNonce: STYLE_MARK } }),
    // The server's own address leads to the phone, not to the bare page
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const [path, ...query] = (request.url ?? "").split("?");
        if (path === "/") response.writeHead(302, { Location: ["/phone/", ...query].join("?") }).end();
        else next();
      });
    },
    transformIndexHtml: { order: "pre", handler: (html, { path }) => (path === "/index.html" ? withMark(withDoor(html)) : html) },
  };
}

/** Reports to tests that the page is loading code: a test must not skip the time that this takes. */
const announcedImports: Plugin = {
  name: "announced-imports",
  enforce: "pre",
  transform: (code, id) =>
    id.includes("/src/") && id.endsWith(".ts")
      ? code.replace(/(?<=(?:=>|await) )import\((".+?")\)/g, "(globalThis.phoneFetches ?? ((code) => code))(import($1))")
      : undefined,
};

/** Builds the page as it ships and serves it under /app/, connected with the stand-in phone. With `log` it writes its log. */
export function builtApp({ log = false } = {}): Plugin {
  const folder = join(tmpdir(), `pennivo-app-${process.pid}`);
  return {
    name: "built-app",
    async configureServer(server) {
      process.once("exit", () => rmSync(folder, { recursive: true, force: true }));
      if (log) process.env.VITE_LOG = "1";
      // The server has set "development" for the whole process, and the build would take it over
      const { NODE_ENV } = process.env;
      process.env.NODE_ENV = "production";
      await build({ plugins: [announcedImports], build: { outDir: folder, emptyOutDir: true }, logLevel: "warn" });
      process.env.NODE_ENV = NODE_ENV;
      server.middlewares.use("/app/", (request, response) => {
        const path = normalize(decodeURIComponent((request.url ?? "/").split("?")[0] ?? "/"));
        const file = path === "/" ? "/index.html" : path;
        readFile(join(folder, file)).then(
          (content) => {
            response.setHeader("Content-Type", TYPES[extname(file)] ?? "application/octet-stream");
            response.setHeader("Cache-Control", "max-age=600");
            response.end(file === "/index.html" ? withDoor(content.toString()) : content);
          },
          () => response.writeHead(404).end(),
        );
      });
    },
  };
}
