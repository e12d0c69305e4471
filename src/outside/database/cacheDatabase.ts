import { log } from "../../core/log.ts";
import { format, isEmptyStr, isString, tryParseJSON } from "../../core/values.ts";
import type { SqlRow } from "./engine.ts";
import { SQLiteHelper } from "./sqliteHelper.ts";
import { buildDeleteQuery, buildInsertQuery, buildSelectQuery, buildUpdateQuery } from "./statements.ts";
import { createTable } from "./tables.ts";

const CACHE = "PNCacheData01";

type CacheEntry = { [column in keyof SqlRow]: unknown };

// A cache for values by name. A name has a value in only one language at a time

let opened: SQLiteHelper | undefined;

function database(): SQLiteHelper {
  if (opened) return opened;
  opened = new SQLiteHelper("pncache", "Cache database");
  opened.openDatabase();
  opened.execSQL(createTable(CACHE));
  return opened;
}

/** Stores a value under a name, in place of the earlier one. Rejects if the value is empty or the name is used in another language. */
export async function putCache(name: string, value: unknown, language: string | null = null): Promise<void> {
  if (isEmptyStr(name) || isEmptyStr(value)) {
    log("CacheDatabase :: putCache :: failed to put null value to cache");
    throw new Error("An empty key or value can't be cached");
  }
  const kept = { ...toStoredForm(value), lastUpdate: Date.now() };
  const update = buildUpdateQuery(CACHE, kept, { name, language });
  const insert = buildInsertQuery(CACHE, { name, language, ...kept });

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

/** Returns the entry of a name with its value, or null if there is none. */
export async function getCacheObj(name: string, language: string | null = null): Promise<CacheEntry | null> {
  if (isEmptyStr(name)) return null;
  const { sql, params } = buildSelectQuery(CACHE, { name, language });
  const [entry] = await database()
    .readRows(sql, params)
    .catch(() => []);
  if (!entry) return null;
  return { ...entry, value: entry.dataType === "NUMBER" ? Number(entry.value) : tryParseJSON(entry.value, entry.value) };
}

/** Returns the value that is stored under a name, or undefined. */
export async function getCache(name: string, language: string | null = null): Promise<unknown> {
  return (await getCacheObj(name, language))?.value;
}

export async function removeCache(name: string, language: string | null = null): Promise<void> {
  // Without a name the statement would empty the table
  if (isEmptyStr(name)) return;
  const { sql, params } = buildDeleteQuery(CACHE, { name, language });
  await database().execSQL(sql, params);
}

export async function removeAll(): Promise<void> {
  await database().execSQL(buildDeleteQuery(CACHE).sql);
}

/** Returns a value as text, with its type. A text counts as a number only if no character is lost: a phone number keeps its first 0. */
function toStoredForm(value: unknown): { value: string; dataType: "NUMBER" | "JSON" } {
  const number = isString(value) ? Number(value) : value;
  return Number.isFinite(number) && String(number) === String(value)
    ? { value: String(value), dataType: "NUMBER" }
    : { value: JSON.stringify(value), dataType: "JSON" };
}
