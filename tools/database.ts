import type { Plugin } from "vite";

/**
 * Leaves two scripts of the database engine out of the build, one as large as the engine itself. The app doesn't store data in the ways
 * that need them: see src/outside/database/engine.worker.ts. package-lock.json leaves out which Node the engine asks for, so that npm
 * doesn't warn of an older one.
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
