import { log } from "../../core/log.ts";
import { format, isArray, isString } from "../../core/values.ts";
import { type Done, type Failed, runSql, type SqlRow } from "./engine.ts";

/** Runs SQL statements on one database. Call `openDatabase` first. */
export class SQLiteHelper {
  readonly description: string;
  #open = false;

  constructor(
    readonly name: string,
    description?: unknown,
  ) {
    this.description = isString(description) ? description : "";
  }

  /** Allows statements. The first one opens the database's file. */
  openDatabase(force?: boolean): void {
    if (this.#open && !force) log("SQL: database already opened");
    this.#open = true;
  }

  closeDatabase(): void {
    this.#open = false;
  }

  /** Runs a statement, and those that its callbacks add, in one transaction. Resolves even if it fails, or if the database isn't open. */
  async execSQL(sql: string, values?: unknown, done?: Done, failed?: Failed): Promise<void> {
    if (!this.#open || !sql) return;
    await runSql(
      this.name,
      sql,
      isArray(values) ? values : [],
      (result, transaction) => {
        log(format("Exec SQL: {0} successfully", sql));
        done?.(result, transaction);
      },
      (error, transaction) => {
        log(format("Exec SQL: {0} error. Detail: {1}", sql, error.message));
        failed?.(error, transaction);
      },
    );
  }

  /** Returns the rows that a statement finds. Rejects if the statement fails. */
  async readRows(sql: string, values?: unknown): Promise<SqlRow[]> {
    let found: SqlRow[] = [];
    let problem: Error | undefined;
    await this.execSQL(
      sql,
      values,
      ({ rows }) => {
        found = rows;
      },
      (error) => {
        problem = error;
      },
    );
    if (problem) throw problem;
    return found;
  }

  /** Runs a statement and, if it fails, the statement `fallback` in the same transaction. */
  execSQL2(sql: string, values: unknown, fallback: string, fallbackValues: unknown, done?: Done, failed?: Failed): Promise<void> {
    return this.execSQL(sql, values, done, (error, transaction) => {
      if (fallback) transaction.run(fallback, isArray(fallbackValues) ? fallbackValues : [], done, failed);
      else failed?.(error, transaction);
    });
  }
}
