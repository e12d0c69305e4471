import { isNull } from "../../core/values.ts";

export type Value = string | number | null;
export type SqlRow = Record<string, Value>;

export interface Result {
  rows: SqlRow[];
  rowsAffected: number;
}

/** What travels to the engine and back: one statement at a time. */
export type SqlQuestion = { database: string; sql: string; values: Value[] };
export type SqlAnswer = Result | { error: string };

/** For the callbacks of a transaction's own statements: when they have run, it is over. */
export interface SqlTransaction {
  run(sql: string, values?: readonly unknown[], done?: Done, failed?: Failed): void;
}
export type Done = (result: Result, transaction: SqlTransaction) => void;
export type Failed = (error: Error, transaction: SqlTransaction) => void;

/** Several times as large as the app: the first statement loads it. */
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

/** Runs a statement, and those that its callbacks add, in a transaction of their own. Resolves when it is over, however it went. */
export function transact(
  database: string,
  sql: string,
  values?: readonly unknown[],
  done?: Done,
  failed?: Failed,
): Promise<void> {
  lastTransaction = lastTransaction.then(() => perform(database, { sql, values, done, failed }));
  return lastTransaction;
}

interface Step {
  sql: string;
  values?: readonly unknown[];
  done?: Done;
  failed?: Failed;
}

async function perform(database: string, first: Step): Promise<void> {
  const steps = [first];
  const transaction: SqlTransaction = { run: (sql, values, done, failed) => steps.push({ sql, values, done, failed }) };
  try {
    await ask({ database, sql: "BEGIN", values: [] });
    // Reaches the steps that are added on the way, too
    for (const step of steps) await take(step, database, transaction);
    await ask({ database, sql: "COMMIT", values: [] });
  } catch (error) {
    await ask({ database, sql: "ROLLBACK", values: [] }).catch(() => {});
    tell(() => first.failed?.(error as Error, transaction));
  }
  // A statement that comes too late throws, where it would otherwise be lost without a word
  Object.freeze(steps);
}

async function take({ sql, values = [], done, failed }: Step, database: string, transaction: SqlTransaction): Promise<void> {
  try {
    const result = await ask({ database, sql, values: values.map(toValue) });
    tell(() => done?.(result, transaction));
  } catch (error) {
    tell(() => failed?.(error as Error, transaction));
  }
}

async function ask(question: SqlQuestion): Promise<Result> {
  engine ??= loadEngine();
  const worker = await engine;
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<SqlAnswer>) => ("error" in data ? reject(new Error(data.error)) : resolve(data));
    worker.postMessage(question);
  });
}

/** Lists and records are kept as their JSON text. */
function toValue(value: unknown): Value {
  const isPlain = typeof value === "string" || typeof value === "number";
  return isPlain || isNull(value) ? (value ?? null) : JSON.stringify(value);
}

/** A fault in a caller's callback neither stops the transaction nor counts as a failure of the statement. */
function tell(callback: () => void): void {
  try {
    callback();
  } catch (fault) {
    reportError(fault);
  }
}
