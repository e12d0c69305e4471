import { log } from "../../core/log.ts";
import { runCallback } from "../../core/names.ts";
import { fireWindowEvent, isEmpty, isEmptyText, isNullish, isObject } from "../../core/values.ts";
import type { Result, SqlRow } from "./engine.ts";
import { MOBILE_CONFIG, type MobileConfigRecord, saveStatements, toStoredForm } from "./mobileConfig.ts";
import { SQLiteHelper } from "./sqliteHelper.ts";
import { buildDeleteQuery, buildInsertQuery, buildSelectQuery } from "./statements.ts";
import { createTable } from "./tables.ts";

const APP_CONFIG = "AppConfig31";
const EARLIER_TABLES = ["MobileConfig3", "MobileConfig3_1", "AppConfig3", "MobileConfig3_2"];

// A database with settings, which stay when the app is closed

let opened: SQLiteHelper | undefined;

/** Returns the database. The first call opens it, creates its tables and deletes those of earlier versions. */
function database(): SQLiteHelper {
  if (opened) return opened;
  opened = openDatabase();
  for (const table of [APP_CONFIG, MOBILE_CONFIG]) opened.execSQL(createTable(table));
  for (const table of EARLIER_TABLES) opened.execSQL(`DROP TABLE IF EXISTS ${table}`);
  return opened;
}

/** Opens the database for a caller's own statements. The functions for settings open it themselves. */
export function openDatabase(): SQLiteHelper {
  const helper = new SQLiteHelper("pnapp", "Pennivo App Database");
  helper.openDatabase();
  return helper;
}

// App configuration

/** Adds a value under a name. Earlier values under the name stay. */
export function setConfig(propName: string, propValue: unknown, pos = 0, propType = ""): void {
  const { sql, params } = buildInsertQuery(APP_CONFIG, { propName, propValue, propType, pos });
  database().execSQL(sql, params);
}

/** Runs `done` with the rows of all values that are stored under a name. Each has its value in `propValue`. */
export function getConfig(propName: string, done: (rows: SqlRow[]) => void): void {
  readConfig("propName", propName).then(done);
}

/** Runs `done` with the rows of all values of a type. Each has its value in `propValue`. */
export function getConfigByType(propType: string, done: (rows: SqlRow[]) => void): void {
  readConfig("propType", propType).then(done);
}

function readConfig(column: "propName" | "propType", value: string): Promise<SqlRow[]> {
  return database()
    .readRows(`SELECT * FROM ${APP_CONFIG} WHERE ${column} = ? ORDER BY pos`, [value])
    .catch(() => []);
}

export function clearAllConfig(done?: () => void): void {
  database().execSQL(`DELETE FROM ${APP_CONFIG}`, [], () => done?.());
}

// Mobile configuration

/** Saves a setting in place of one with the same id, code and name. The record needs all three. Also changes the caller's record. */
export function setMobileConfig(setting: MobileConfigRecord): void {
  if (!isObject(setting) || isEmpty(setting)) {
    log("AppDatabase :: setConfig: param config must be an object and not empty");
    return;
  }
  if (isEmptyText(setting.parCode) || isEmptyText(setting.parName)) {
    log("AppDatabase :: setConfig: parCode and parName can not be null");
    return;
  }
  toStoredForm(setting);
  const { update, insert } = saveStatements(setting);
  const saved = () => log("AppDatabase :: setConfig: saved", setting.parId, setting.parCode, setting.parName, setting.parValue);
  const failed = (error: Error) => log("AppDatabase :: setConfig has error", error, update, insert);
  database().execSQL(
    update.sql,
    update.params,
    ({ rowsAffected }, transaction) => {
      if (rowsAffected) saved();
      else transaction.run(insert.sql, insert.params, saved, failed);
    },
    failed,
  );
}

/** Finds settings by the filter's `parCode`, `parName` and `orderNo`. `done` gets a list, or the record itself if only one is found. */
export function getMobileConfig(filter: MobileConfigRecord, done: (found: SqlRow | SqlRow[]) => void): void {
  readMobileConfig(filter).then((rows) => done(rows.length === 1 && rows[0] ? rows[0] : rows));
}

/** Runs `done` with the newest setting that has this code and name, or with null. `done` may be the name of a published function. */
export function getMobileConfigOne(parCode: string, parName: string, done: ((setting: SqlRow | null) => void) | string): void {
  readMobileConfig({ parCode, parName }).then((rows) => runCallback(done, rows[0] ?? null));
}

/** Returns the matching settings, the newest first. If there are none, raises the event that asks for the settings to be loaded. */
async function readMobileConfig({ parCode, parName, orderNo }: MobileConfigRecord): Promise<SqlRow[]> {
  const { sql, params } = buildSelectQuery(MOBILE_CONFIG, { parCode, parName, orderNo });
  const ordered = `${sql} ORDER BY lastModified DESC, orderNo ASC`;
  log("SQL: ", ordered);
  log("PARAM: ", params);
  const rows = await database()
    .readRows(ordered, params)
    .catch((error) => {
      log("AppDatabase :: getMobileConfig has error", error);
      return [];
    });
  if (rows.length === 0) fireWindowEvent("event.loadmobileconfig");
  return rows;
}

/** Runs `done` with the time of the latest change, such as "25/12/2026 09:41", or "01/01/2015 00:00" if there are no settings. */
export function getLastModifiedConfig(done: (time: string) => void): void {
  database()
    .readRows(`SELECT lastModifiedText FROM ${MOBILE_CONFIG} ORDER BY lastModified DESC LIMIT 1`)
    .catch(() => [])
    .then(([newest]: SqlRow[]) => done(String(newest?.lastModifiedText || "01/01/2015 00:00")));
}

/** Removes the settings that match all given values. Does nothing if both code and name are missing. */
export function removeMobileConfig(
  parCode?: string | null,
  parName?: string | null,
  orderNo?: number | null,
  done?: (result: Result) => void,
): void {
  if (!isNullish(parCode) || !isNullish(parName)) removeSettings({ parCode, parName, orderNo }, done);
}

export function removeAllMobileConfig(done?: (result: Result) => void): void {
  removeSettings({}, done);
}

function removeSettings(filter: MobileConfigRecord, done?: (result: Result) => void): void {
  const { sql, params } = buildDeleteQuery(MOBILE_CONFIG, { ...filter });
  database().execSQL(sql, params, done, (error) => log("Delete mobile config failed", error));
}

export async function countMobileConfig(): Promise<number> {
  const [counted] = await database()
    .readRows(`SELECT count(*) AS entries FROM ${MOBILE_CONFIG}`)
    .catch(() => []);
  return Number(counted?.entries ?? 0);
}
