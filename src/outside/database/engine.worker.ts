import sqlite3InitModule, { type Database, type Sqlite3Static } from "@sqlite.org/sqlite-wasm";
import wasmFile from "@sqlite.org/sqlite-wasm/sqlite3.wasm?url";
import { log } from "../../core/log.ts";
import type { SqlAnswer, SqlRequest, SqlRow } from "./engine.ts";

// The database engine. It runs in a worker, as browsers allow synchronous access to files only in workers.

const databases = new Map<string, Database>();

/** The engine's other storages, all turned off: they need headers that an app's host doesn't send, or can store very little. */
const OTHER_STORAGES = { opfs: true, "opfs-vfs": true, "opfs-wl": true, kvvfs: true };

const STORAGE = {
  directory: ".databases",
  // Otherwise a page may delete the files if another page is using them
  preserveOnInitFailure: true,
  forceReinitIfPreviouslyFailed: true,
};

// A reported error reaches the page, a rejected promise doesn't
startEngine().catch(reportError);

async function startEngine(): Promise<void> {
  Object.assign(globalThis, { sqlite3ApiConfig: { disable: { vfs: OTHER_STORAGES } } });
  const load = sqlite3InitModule as (options: { locateFile(): string }) => Promise<Sqlite3Static>;
  const sqlite = await load({ locateFile: () => wasmFile });
  const StoredDatabase = await openStorage(sqlite);

  const open = (name: string): Database => {
    const database = databases.get(name) ?? (StoredDatabase ? new StoredDatabase(`/${name}`) : new sqlite.oo1.DB(":memory:"));
    databases.set(name, database);
    return database;
  };
  addEventListener("message", ({ data }: MessageEvent<SqlRequest>) => postMessage(runStatement(open, data)));
  postMessage("ready");
}

/** Opens the browser's storage for files. Returns undefined if there is none. The data is then lost when the page closes. */
async function openStorage(sqlite: Sqlite3Static) {
  for (let attempt = 1; attempt <= 3; attempt++) {
    try {
      return (await sqlite.installOpfsSAHPoolVfs(STORAGE)).OpfsSAHPoolDb;
    } catch (error) {
      log("Error when open database", error);
      // The previous page may release its files only a moment after it has closed
      await new Promise((done) => setTimeout(done, 200));
    }
  }
}

function runStatement(open: (name: string) => Database, { database, sql, values }: SqlRequest): SqlAnswer {
  try {
    const opened = open(database);
    const before = opened.changes(true);
    const rows = opened.exec(sql, { bind: values.length ? values : undefined, rowMode: "object", returnValue: "resultRows" });
    return { rows: rows as SqlRow[], rowsAffected: Number(opened.changes(true)) - Number(before) };
  } catch (error) {
    return { error: error instanceof Error ? error.message : String(error) };
  }
}
