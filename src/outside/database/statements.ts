import { isNullish, isObject } from "../../core/values.ts";
import { hasColumns } from "./tables.ts";

/** An SQL statement with a value for each "?" in it. Both are empty if the table has no such columns or there is nothing to write. */
export interface Statement {
  sql: string;
  params: unknown[];
}

type Columns = Record<string, unknown>;

const emptyStatement = (): Statement => ({ sql: "", params: [] });

/** Returns a statement that updates the rows which meet all conditions. If all are null, it updates every row. Without any, it is empty. */
export function buildUpdateQuery(table: string, fields: Columns, conditions: Columns): Statement {
  if (!isFilled(fields) || !isFilled(conditions)) return emptyStatement();
  if (!hasColumns(table, [...Object.keys(fields), ...Object.keys(conditions)])) return emptyStatement();
  const assigned = Object.keys(fields).map((name) => `${name} = ?`);
  const wanted = columnsWithValue(conditions);
  return {
    sql: `UPDATE ${table} SET ${assigned.join(", ")} WHERE 1=1 ${wanted.map(([name]) => ` AND ${name} = ?`).join("")}`,
    params: [...Object.values(fields).map((value) => value ?? null), ...wanted.map(([, value]) => value)],
  };
}

/** Returns a statement that inserts a row with these fields. */
export function buildInsertQuery(table: string, fields: Columns): Statement {
  if (!isObject(fields) || !hasColumns(table, Object.keys(fields))) return emptyStatement();
  const filled = columnsWithValue(fields);
  if (filled.length === 0) return emptyStatement();
  return {
    sql: `INSERT INTO ${table} (${filled.map(([name]) => name).join(", ")}) VALUES(${filled.map(() => "?").join(", ")})`,
    params: filled.map(([, value]) => value),
  };
}

/** Returns a statement that deletes the rows which meet all conditions. If no condition has a value, it deletes every row. */
export function buildDeleteQuery(table: string, conditions: Columns = {}): Statement {
  return buildConditionalStatement("DELETE", table, conditions);
}

/** Returns a statement that finds the rows which meet all conditions. Conditions without a value don't count. */
export function buildSelectQuery(table: string, conditions: Columns = {}): Statement {
  return buildConditionalStatement("SELECT *", table, conditions);
}

function buildConditionalStatement(action: string, table: string, conditions: Columns): Statement {
  if (!hasColumns(table, Object.keys(conditions))) return emptyStatement();
  const wanted = columnsWithValue(conditions);
  return {
    sql: `${action} FROM ${table} WHERE 1=1 ${wanted.map(([name]) => ` AND ${name}=?`).join("")}`,
    params: wanted.map(([, value]) => value),
  };
}

const isFilled = (columns: unknown): boolean => isObject(columns) && Object.keys(columns).length > 0;
const columnsWithValue = (columns: Columns) => Object.entries(columns).filter(([, value]) => !isNullish(value));
