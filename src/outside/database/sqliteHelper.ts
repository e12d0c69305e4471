import { log } from "../../core/log.ts";
import { format, isArray, isString } from "../../core/values.ts";
import { type Done, type Failed, type SqlRow, transact } from "./engine.ts";

/** Runs statements on one database. */
export class SQLiteHelper {
  readonly description: string;
  #open = false;

  constructor(
    readonly name: string,
    description?: unknown,
  ) {
    this.description = isString(description) ? description : "";
  }

  /** From here on statements are taken. The file itself is opened when the engine has loaded. */
  openDatabase(force?: boolean): void {
    if (this.#open && !force) log("SQL: database already opened");
    this.#open = true;
  }

  closeDatabase(): void {
    this.#open = false;
  }

  /** A transaction of its own for this statement and for those that its callbacks add. Resolves when it is over. */
  async execSQL(sql: string, values?: unknown, done?: Done, failed?: Failed): Promise<void> {
    if (!this.#open || !sql) return;
    await transact(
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

  /** The rows that a statement finds. */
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

  /** Like `execSQL`, with a second statement for when the first one fails. */
  execSQL2(sql: string, values: unknown, fallback: string, fallbackValues: unknown, done?: Done, failed?: Failed): Promise<void> {
    return this.execSQL(sql, values, done, (error, transaction) => {
      if (fallback) transaction.run(fallback, isArray(fallbackValues) ? fallbackValues : [], done, failed);
      else failed?.(error, transaction);
    });
  }
}
