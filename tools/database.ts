import type { Plugin } from "vite";

/**
 * The database engine brings along two more scripts, one as large as itself, for ways of storing that the app doesn't use
 * (src/outside/database/engine.worker.ts). They stay out of the build.
 *
 * It asks for a newer Node than the rest, which only matters to those who run it there: package-lock.json leaves that out, so
 * that npm doesn't warn of it.
 */
export function databaseAlone(): Plugin {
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
