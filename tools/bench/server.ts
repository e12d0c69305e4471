import { gzipSync } from "node:zlib";
import { createServer, type Plugin } from "vite";
import { builtApp } from "../phoneServer.ts";

export interface AppServer {
  /**
   * The address, with a slash at its end. The app is under "app/", beside "app/empty.html"; "blank" is a page with nothing at
   * all.
   */
  address: string;
  /** Returns the compressed size, in bytes, of all the app's files that were fetched since the last call. */
  sizeOfServed(): Promise<number>;
  close(): Promise<void>;
}

/** Serves the app as it ships, and the stand-in phone. */
export async function serveApp(): Promise<AppServer> {
  const served = new Set<string>();
  const server = await createServer({
    plugins: [measuringPages(served), builtApp()],
    server: { open: false, hmr: false, watch: null },
    logLevel: "error",
  });
  await server.listen();
  const address = addressOf(server);

  return {
    address,
    async sizeOfServed() {
      const files = [...served];
      const sizes = files.map(async (path) => gzipSync(await (await fetch(new URL(path, address))).bytes()).length);
      const size = (await Promise.all(sizes)).reduce((sum, one) => sum + one, 0);
      served.clear();
      return size;
    },
    close: () => server.close(),
  };
}

const addressOf = (server: { resolvedUrls: { local: string[] } | null }) => server.resolvedUrls?.local[0] ?? "";

const BLANK = '<!doctype html><title>-</title><link rel="icon" href="data:,">';

function measuringPages(served: Set<string>): Plugin {
  return {
    name: "measuring-pages",
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const path = request.url ?? "";
        // For measurements the phone is in a page of its own, with another door
        if (path === "/phone/door.js") request.url = "/tools/bench/door.js";
        if (path === "/blank") return response.setHeader("Content-Type", "text/html").end(BLANK);
        if (path !== "/app/empty.html") {
          if (path.startsWith("/app/")) served.add(path);
          return next();
        }
        fetch(`${addressOf(server)}app/index.html`)
          .then((page) => page.text())
          .then((html) => response.setHeader("Content-Type", "text/html").end(withoutApp(html)), next);
      });
    },
  };
}

/** Returns the app's page without its script and content, but with its style sheets and policy. */
const withoutApp = (html: string) =>
  html.replace(/<script [^>]*type="module".*?<\/script>/s, "").replace(/<body>.*<\/body>/s, "<body></body>");
