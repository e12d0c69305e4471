import { gzipSync } from "node:zlib";
import { createServer, type Plugin } from "vite";
import { serveBuiltApp } from "../phoneServer.ts";

export interface AppServer {
  /** Ends with a slash. Has the app under "app/", its page without the app as "app/empty.html", and a page with nothing as "blank". */
  address: string;
  /** Returns the compressed size, in bytes, of all files of the app that were loaded since the last call. */
  sizeOfServed(): Promise<number>;
  close(): Promise<void>;
}

/** Serves the app as it ships, and the stand-in phone. */
export async function serveApp(): Promise<AppServer> {
  const served = new Set<string>();
  const server = await createServer({
    plugins: [serveMeasuringPages(served), serveBuiltApp()],
    server: { open: false, hmr: false, watch: null },
    logLevel: "error",
  });
  await server.listen();
  const address = getAddress(server);

  return {
    address,
    async sizeOfServed() {
      const files = [...served];
      const sizes = files.map(async (path) => gzipSync(await (await fetch(new URL(path, address))).bytes()).length);
      const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
      served.clear();
      return total;
    },
    close: () => server.close(),
  };
}

const getAddress = (server: { resolvedUrls: { local: string[] } | null }) => server.resolvedUrls?.local[0] ?? "";

const BLANK = '<!doctype html><title>-</title><link rel="icon" href="data:,">';

function serveMeasuringPages(served: Set<string>): Plugin {
  return {
    name: "measuring-pages",
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const path = request.url ?? "";
        // Here the phone runs in another page than the app, and needs another script to connect them
        if (path === "/phone/door.js") request.url = "/tools/bench/door.js";
        if (path === "/blank") return response.setHeader("Content-Type", "text/html").end(BLANK);
        if (path !== "/app/empty.html") {
          if (path.startsWith("/app/")) served.add(path);
          return next();
        }
        fetch(`${getAddress(server)}app/index.html`)
          .then((page) => page.text())
          .then((html) => response.setHeader("Content-Type", "text/html").end(removeApp(html)), next);
      });
    },
  };
}

/** Returns the app's page without its script and content, but with its style sheets and its security policy. */
const removeApp = (html: string) =>
  html.replace(/<script [^>]*type="module".*?<\/script>/s, "").replace(/<body>.*<\/body>/s, "<body></body>");
