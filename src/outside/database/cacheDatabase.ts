import { log } from "../../core/log.ts";
import { format, isEmptyText, isString, tryParseJSON } from "../../core/values.ts";
import type { SqlRow } from "./engine.ts";
import { SQLiteHelper } from "./sqliteHelper.ts";
import { buildDeleteQuery, buildInsertQuery, buildSelectQuery, buildUpdateQuery } from "./statements.ts";
import { createTable } from "./tables.ts";

const CACHE = "PNCacheData01";

type CacheRow = { [column in keyof SqlRow]: unknown };

// A cache for values by name. Each name has a value in only one language

let opened: SQLiteHelper | undefined;

function database(): SQLiteHelper {
  if (opened) return opened;
  opened = new SQLiteHelper("pncache", "Cache database");
  opened.openDatabase();
  opened.execSQL(createTable(CACHE));
  return opened;
}

/** Stores a value in place of the earlier one. Rejects if the value is empty or the name has a value in another language. */
export async function putCache(name: string, value: unknown, language: string | null = null): Promise<void> {
  if (isEmptyText(name) || isEmptyText(value)) {
    log("CacheDatabase :: putCache :: failed to put null value to cache");
    throw new Error("An empty key or value can't be cached");
  }
  const columns = { ...toStoredForm(value), lastUpdate: Date.now() };
  const update = buildUpdateQuery(CACHE, columns, { name, language });
  const insert = buildInsertQuery(CACHE, { name, language, ...columns });

  let problem: Error | undefined;
  const failed = (step: "insert" | "update") => (error: Error) => {
    problem = error;
    log(format("CacheDatabase :: putCache :: {0} {1} failed. Detail: {2}", step, name, error.message));
  };
  await database().execSQL(
    update.sql,
    update.params,
    ({ rowsAffected }, transaction) => {
      if (!rowsAffected) transaction.run(insert.sql, insert.params, undefined, failed("insert"));
    },
    failed("update"),
  );
  if (problem) throw problem;
}

/** Returns the database row of a name, with the value as it was stored. Returns null if there is none. */
export async function getCacheObj(name: string, language: string | null = null): Promise<CacheRow | null> {
  if (isEmptyText(name)) return null;
  const { sql, params } = buildSelectQuery(CACHE, { name, language });
  const [row] = await database()
    .readRows(sql, params)
    .catch(() => []);
  if (!row) return null;
  return { ...row, value: row.dataType === "NUMBER" ? Number(row.value) : tryParseJSON(row.value, row.value) };
}

/** Returns the value that is stored under a name, or undefined. */
export async function getCache(name: string, language: string | null = null): Promise<unknown> {
  return (await getCacheObj(name, language))?.value;
}

export async function removeCache(name: string, language: string | null = null): Promise<void> {
  // Without a name the statement would empty the table
  if (isEmptyText(name)) return;
  const { sql, params } = buildDeleteQuery(CACHE, { name, language });
  await database().execSQL(sql, params);
}

export async function removeAll(): Promise<void> {
  await database().execSQL(buildDeleteQuery(CACHE).sql);
}

/** Returns a value as text, with its type. A phone number isn't stored as a number, since it would lose its first 0. */
function toStoredForm(value: unknown): { value: string; dataType: "NUMBER" | "JSON" } {
  const number = isString(value) ? Number(value) : value;
  return Number.isFinite(number) && String(number) === String(value)
    ? { value: String(value), dataType: "NUMBER" }
    : { value: JSON.stringify(value), dataType: "JSON" };
}
