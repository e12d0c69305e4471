import sqlite3InitModule, { type Database, type Sqlite3Static } from "@sqlite.org/sqlite-wasm";
import wasmFile from "@sqlite.org/sqlite-wasm/sqlite3.wasm?url";
import { log } from "../../core/log.ts";
import type { SqlAnswer, SqlQuestion, SqlRow } from "./engine.ts";

// The database engine, on a thread of its own: the browser lends files that can be read at once to workers alone.

const databases = new Map<string, Database>();

/** They need headers that an app's host doesn't send, or hold next to nothing. */
const OTHER_STORAGES = { opfs: true, "opfs-vfs": true, "opfs-wl": true, kvvfs: true };

const STORAGE = {
  directory: ".databases",
  // Otherwise a page that finds the files in use may delete them
  preserveOnInitFailure: true,
  forceReinitIfPreviouslyFailed: true,
};

// An error that is reported, unlike a rejected promise, also reaches the page
startEngine().catch(reportError);

async function startEngine(): Promise<void> {
  Object.assign(globalThis, { sqlite3ApiConfig: { disable: { vfs: OTHER_STORAGES } } });
  const load = sqlite3InitModule as (options: { locateFile(): string }) => Promise<Sqlite3Static>;
  const sqlite = await load({ locateFile: () => wasmFile });
  const Kept = await openStorage(sqlite);

  const open = (name: string): Database => {
    const database = databases.get(name) ?? (Kept ? new Kept(`/${name}`) : new sqlite.oo1.DB(":memory:"));
    databases.set(name, database);
    return database;
  };
  addEventListener("message", ({ data }: MessageEvent<SqlQuestion>) => postMessage(answer(open, data)));
  postMessage("ready");
}

/** The files that outlast the page, or nothing where the browser has none to lend: the data then lives as long as the page. */
async function openStorage(sqlite: Sqlite3Static) {
  for (let attempt = 1; attempt <= 3; attempt++) {
    try {
      return (await sqlite.installOpfsSAHPoolVfs(STORAGE)).OpfsSAHPoolDb;
    } catch (error) {
      log("Error when open database", error);
      // A page that was just left gives its files back a moment later
      await new Promise((done) => setTimeout(done, 200));
    }
  }
}

function answer(open: (name: string) => Database, { database, sql, values }: SqlQuestion): SqlAnswer {
  try {
    const opened = open(database);
    const before = opened.changes(true);
    const rows = opened.exec(sql, { bind: values.length ? values : undefined, rowMode: "object", returnValue: "resultRows" });
    return { rows: rows as SqlRow[], rowsAffected: Number(opened.changes(true)) - Number(before) };
  } catch (error) {
    return { error: error instanceof Error ? error.message : String(error) };
  }
}
