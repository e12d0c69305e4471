import { log } from "../../core/log.ts";
import { exec } from "../../core/names.ts";
import { fireWindowEvent, isEmptyObj, isEmptyStr, isNull, isObject } from "../../core/values.ts";
import type { Result, Row } from "./engine.ts";
import { MOBILE_CONFIG, type MobileConfigRecord, saveStatements, toKeptForm } from "./mobileConfig.ts";
import { SQLiteHelper } from "./sqliteHelper.ts";
import { buildDeleteQuery, buildInsertQuery, buildSelectQuery } from "./statements.ts";
import { createTable } from "./tables.ts";

const APP_CONFIG = "AppConfig31";
const EARLIER_TABLES = ["MobileConfig3", "MobileConfig3_1", "AppConfig3", "MobileConfig3_2"];

/** The app's own database: configuration values that outlast a run. */
export class AppDatabase {
  #opened?: SQLiteHelper;

  /** Opened by its first use: the engine is several times as large as the app, and most runs never need it. */
  get #database(): SQLiteHelper {
    if (this.#opened) return this.#opened;
    this.#opened = this.openDatabase();
    for (const table of [APP_CONFIG, MOBILE_CONFIG]) this.#opened.execSQL(createTable(table));
    for (const table of EARLIER_TABLES) this.#opened.execSQL(`DROP TABLE IF EXISTS ${table}`);
    return this.#opened;
  }

  openDatabase(): SQLiteHelper {
    const database = new SQLiteHelper("pnapp", "Pennivo App Database");
    database.openDatabase();
    return database;
  }

  // App configuration

  /** Adds a row; rows of the same name stay. */
  setConfig(propName: string, propValue: unknown, pos = 0, propType = ""): void {
    const { sql, params } = buildInsertQuery(APP_CONFIG, { propName, propValue, propType, pos });
    this.#database.execSQL(sql, params);
  }

  getConfig(propName: string, done: (rows: Row[]) => void): void {
    this.#readConfig("propName", propName).then(done);
  }

  getConfigByType(propType: string, done: (rows: Row[]) => void): void {
    this.#readConfig("propType", propType).then(done);
  }

  #readConfig(column: "propName" | "propType", value: string): Promise<Row[]> {
    return this.#database.readRows(`SELECT * FROM ${APP_CONFIG} WHERE ${column} = ? ORDER BY pos`, [value]).catch(() => []);
  }

  clearAllConfig(done?: () => void): void {
    this.#database.execSQL(`DELETE FROM ${APP_CONFIG}`, [], () => done?.());
  }

  // Mobile configuration

  /** Replaces the entry of the same id, code and name, or adds it. */
  setMobileConfig(entry: MobileConfigRecord): void {
    if (!isObject(entry) || isEmptyObj(entry)) {
      log("AppDatabase :: setConfig: param config must be an object and not empty");
      return;
    }
    if (isEmptyStr(entry.parCode) || isEmptyStr(entry.parName)) {
      log("AppDatabase :: setConfig: parCode and parName can not be null");
      return;
    }
    toKeptForm(entry);
    const { update, insert } = saveStatements(entry);
    const saved = () => log("AppDatabase :: setConfig: saved", entry.parId, entry.parCode, entry.parName, entry.parValue);
    const failed = (error: Error) => log("AppDatabase :: setConfig has error", error, update, insert);
    this.#database.execSQL(
      update.sql,
      update.params,
      ({ rowsAffected }, transaction) => {
        if (rowsAffected) saved();
        else transaction.run(insert.sql, insert.params, saved, failed);
      },
      failed,
    );
  }

  /** Gives a single match as the entry itself, anything else as a list. */
  getMobileConfig(filter: MobileConfigRecord, done: (found: Row | Row[]) => void): void {
    this.#readMobileConfig(filter).then((rows) => done(rows.length === 1 && rows[0] ? rows[0] : rows));
  }

  /** Gives the newest match, or null. The callback may be the name of a published function. */
  getMobileConfigOne(parCode: string, parName: string, done: ((entry: Row | null) => void) | string): void {
    this.#readMobileConfig({ parCode, parName }).then((rows) => exec(done, rows[0] ?? null));
  }

  async #readMobileConfig({ parCode, parName, orderNo }: MobileConfigRecord): Promise<Row[]> {
    const { sql, params } = buildSelectQuery(MOBILE_CONFIG, { parCode, parName, orderNo });
    const ordered = `${sql} ORDER BY lastModified DESC, orderNo ASC`;
    log("SQL: ", ordered);
    log("PARAM: ", params);
    const rows = await this.#database.readRows(ordered, params).catch((error) => {
      log("AppDatabase :: getMobileConfig has error", error);
      return [];
    });
    if (rows.length === 0) fireWindowEvent("event.loadmobileconfig");
    return rows;
  }

  /** When the newest entry was changed, as native wrote it. */
  getLastModifiedConfig(done: (time: string) => void): void {
    this.#database
      .readRows(`SELECT lastModifiedText FROM ${MOBILE_CONFIG} ORDER BY lastModified DESC LIMIT 1`)
      .catch(() => [])
      .then(([newest]: Row[]) => done(String(newest?.lastModifiedText || "01/01/2015 00:00")));
  }

  /** Removes the entries that match what is given; without code and name, none. */
  removeMobileConfig(
    parCode?: string | null,
    parName?: string | null,
    orderNo?: number | null,
    done?: (result: Result) => void,
  ): void {
    if (!isNull(parCode) || !isNull(parName)) this.#removeMobileConfig({ parCode, parName, orderNo }, done);
  }

  removeAllMobileConfig(done?: (result: Result) => void): void {
    this.#removeMobileConfig({}, done);
  }

  #removeMobileConfig(filter: MobileConfigRecord, done?: (result: Result) => void): void {
    const { sql, params } = buildDeleteQuery(MOBILE_CONFIG, { ...filter });
    this.#database.execSQL(sql, params, done, (error) => log("Delete mobile config failed", error));
  }

  async countMobileConfig(): Promise<number> {
    const [counted] = await this.#database.readRows(`SELECT count(*) AS entries FROM ${MOBILE_CONFIG}`).catch(() => []);
    return Number(counted?.entries ?? 0);
  }
}
