import type { Plugin } from "vite";

/**
 * Keeps two scripts of the database engine out of the build, one as large as the engine itself. They are for ways of storing that
 * the app doesn't use (src/outside/database/engine.worker.ts). The engine asks for a newer Node than the other packages, which
 * matters only where it runs in Node: package-lock.json leaves that out, so that npm doesn't warn of it.
 */
export function omitUnusedDatabaseScripts(): Plugin {
  return {
    name: "database-alone",
    apply: "build",
    enforce: "pre",
    transform: {
      filter: { id: /sqlite-wasm/ },
      handler: (code) => code.replace(/new URL\("sqlite3-(worker1|opfs-async-proxy)\.m?js", import\.meta\.url\)/g, '""'),
    },
  };
}
