import { isNull, isObject } from "../../core/values.ts";
import { areKnown } from "./tables.ts";

/** A statement with a value for each "?" in it. Both are empty when what it was to be built from is refused. */
export interface Statement {
  sql: string;
  params: unknown[];
}

type Columns = Record<string, unknown>;

const refused = (): Statement => ({ sql: "", params: [] });

/** Without a condition that has a value it changes every row. */
export function buildUpdateQuery(table: string, fields: Columns, conditions: Columns): Statement {
  if (!isFilled(fields) || !isFilled(conditions)) return refused();
  if (!areKnown(table, [...Object.keys(fields), ...Object.keys(conditions)])) return refused();
  const assigned = Object.keys(fields).map((name) => `${name} = ?`);
  const wanted = present(conditions);
  return {
    sql: `UPDATE ${table} SET ${assigned.join(", ")} WHERE 1=1 ${wanted.map(([name]) => ` AND ${name} = ?`).join("")}`,
    params: [...Object.values(fields).map((value) => value ?? null), ...wanted.map(([, value]) => value)],
  };
}

export function buildInsertQuery(table: string, fields: Columns): Statement {
  if (!isObject(fields) || !areKnown(table, Object.keys(fields))) return refused();
  const given = present(fields);
  if (given.length === 0) return refused();
  return {
    sql: `INSERT INTO ${table} (${given.map(([name]) => name).join(", ")}) VALUES(${given.map(() => "?").join(", ")})`,
    params: given.map(([, value]) => value),
  };
}

/** Without a condition that has a value it deletes every row. */
export function buildDeleteQuery(table: string, conditions: Columns = {}): Statement {
  return withConditions("DELETE", table, conditions);
}

export function buildSelectQuery(table: string, conditions: Columns = {}): Statement {
  return withConditions("SELECT *", table, conditions);
}

function withConditions(what: string, table: string, conditions: Columns): Statement {
  if (!areKnown(table, Object.keys(conditions))) return refused();
  const wanted = present(conditions);
  return {
    sql: `${what} FROM ${table} WHERE 1=1 ${wanted.map(([name]) => ` AND ${name}=?`).join("")}`,
    params: wanted.map(([, value]) => value),
  };
}

const isFilled = (columns: unknown): boolean => isObject(columns) && Object.keys(columns).length > 0;
const present = (columns: Columns) => Object.entries(columns).filter(([, value]) => !isNull(value));
