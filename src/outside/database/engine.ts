import { isNullish } from "../../core/values.ts";

export type Value = string | number | null;
export type SqlRow = Record<string, Value>;

export interface Result {
  rows: SqlRow[];
  rowsAffected: number;
}

/** A statement for the engine's worker, and its answer. */
export type SqlRequest = { database: string; sql: string; values: Value[] };
export type SqlAnswer = Result | { error: string };

/** A running transaction of the database. Callbacks of its statements can add statements. It ends after the last callback. */
export interface SqlTransaction {
  run(sql: string, values?: readonly unknown[], done?: Done, failed?: Failed): void;
}
export type Done = (result: Result, transaction: SqlTransaction) => void;
export type Failed = (error: Error, transaction: SqlTransaction) => void;

/** The worker with the database engine, which is several times as large as the app. The first statement loads it. */
let engine: Promise<Worker> | undefined;
let lastTransaction: Promise<void> = Promise.resolve();

const loadEngine = (): Promise<Worker> =>
  new Promise((resolve, reject) => {
    const worker = new Worker(new URL("./engine.worker.ts", import.meta.url), { type: "module" });
    worker.onmessage = () => resolve(worker);
    worker.onerror = ({ message }) => {
      console.error("init AppDatabase failed", message);
      reject(new Error(`The database engine doesn't load: ${message}`));
    };
  });

/** Runs a statement, and those that its callbacks add, in one transaction. Resolves when the transaction has ended, even if it failed. */
export function runSql(database: string, sql: string, values?: readonly unknown[], done?: Done, failed?: Failed): Promise<void> {
  lastTransaction = lastTransaction.then(() => performTransaction(database, { sql, values, done, failed }));
  return lastTransaction;
}

interface Step {
  sql: string;
  values?: readonly unknown[];
  done?: Done;
  failed?: Failed;
}

async function performTransaction(database: string, first: Step): Promise<void> {
  const steps = [first];
  const transaction: SqlTransaction = { run: (sql, values, done, failed) => steps.push({ sql, values, done, failed }) };
  try {
    await askEngine({ database, sql: "BEGIN", values: [] });
    // The loop also runs steps that are added while it runs
    for (const step of steps) await runStep(step, database, transaction);
    await askEngine({ database, sql: "COMMIT", values: [] });
  } catch (error) {
    await askEngine({ database, sql: "ROLLBACK", values: [] }).catch(() => {});
    runCallback(() => first.failed?.(error as Error, transaction));
  }
  // Adding a statement after the end then throws, instead of being ignored
  Object.freeze(steps);
}

async function runStep({ sql, values = [], done, failed }: Step, database: string, transaction: SqlTransaction): Promise<void> {
  try {
    const result = await askEngine({ database, sql, values: values.map(toSqlValue) });
    runCallback(() => done?.(result, transaction));
  } catch (error) {
    runCallback(() => failed?.(error as Error, transaction));
  }
}

async function askEngine(request: SqlRequest): Promise<Result> {
  engine ??= loadEngine();
  const worker = await engine;
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<SqlAnswer>) => ("error" in data ? reject(new Error(data.error)) : resolve(data));
    worker.postMessage(request);
  });
}

/** Returns a value as the database can store it: lists and records as JSON, null and undefined as null. */
function toSqlValue(value: unknown): Value {
  const isPlain = typeof value === "string" || typeof value === "number";
  return isPlain || isNullish(value) ? (value ?? null) : JSON.stringify(value);
}

/** Runs a caller's callback. If it throws, the error is reported, but the statement doesn't fail and the transaction goes on. */
function runCallback(callback: () => void): void {
  try {
    callback();
  } catch (error) {
    reportError(error);
  }
}
