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

/** Adds the script that connects the page with the stand-in phone, before all scripts of the page. */
const addDoor = (html: string) => html.replace("<head>", '<head><script src="/phone/door.js"></script>');

/** In development Vite adds styles as elements. The page's security policy allows only those with this mark. */
const STYLE_MARK = "development";
const allowMarkedStyles = (html: string) => html.replace("style-src 'self'", `style-src 'self' 'nonce-${STYLE_MARK}'`);

/** Connects the page with the stand-in phone in development, and opens the phone at the server's address. The build isn't changed. */
export function connectPhone(): Plugin {
  return {
    name: "phone-door",
    apply: "serve",
    config: () => ({ html: { cspNonce: STYLE_MARK } }),
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const [path, ...query] = (request.url ?? "").split("?");
        if (path === "/") response.writeHead(302, { Location: ["/phone/", ...query].join("?") }).end();
        else next();
      });
    },
    transformIndexHtml: {
      order: "pre",
      handler: (html, { path }) => (path === "/index.html" ? allowMarkedStyles(addDoor(html)) : html),
    },
  };
}

/** Tells tests when the page loads code, as they must not skip the time that this takes. */
const announceImports: Plugin = {
  name: "announced-imports",
  enforce: "pre",
  transform: (code, id) =>
    id.includes("/src/") && id.endsWith(".ts")
      ? code.replace(/(?<=(?:=>|await) )import\((".+?")\)/g, "(globalThis.phoneFetches ?? ((code) => code))(import($1))")
      : undefined,
};

/** Builds the app as it ships and serves it under /app/, connected with the stand-in phone. With `log` the app writes a log. */
export function serveBuiltApp({ log = false } = {}): Plugin {
  const folder = join(tmpdir(), `pennivo-app-${process.pid}`);
  return {
    name: "built-app",
    async configureServer(server) {
      process.once("exit", () => rmSync(folder, { recursive: true, force: true }));
      if (log) process.env.VITE_LOG = "1";
      // The server has set NODE_ENV to "development" for the whole process, and the build would use that
      const { NODE_ENV } = process.env;
      process.env.NODE_ENV = "production";
      await build({ plugins: [announceImports], build: { outDir: folder, emptyOutDir: true }, logLevel: "warn" });
      process.env.NODE_ENV = NODE_ENV;
      server.middlewares.use("/app/", (request, response) => {
        const path = normalize(decodeURIComponent((request.url ?? "/").split("?")[0] ?? "/"));
        const file = path === "/" ? "/index.html" : path;
        readFile(join(folder, file)).then(
          (content) => {
            response.setHeader("Content-Type", TYPES[extname(file)] ?? "application/octet-stream");
            response.setHeader("Cache-Control", "max-age=600");
            response.end(file === "/index.html" ? addDoor(content.toString()) : content);
          },
          () => response.writeHead(404).end(),
        );
      });
    },
  };
}
