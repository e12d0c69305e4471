/**
 * Every table there is, with its columns. A table that changes gets a new name, and the old one is dropped: what an earlier
 * version of the app left behind is never read.
 */
const TABLES: Record<string, Record<string, string>> = {
  AppConfig31: { propName: "TEXT", propValue: "TEXT", propType: "TEXT", pos: "INT DEFAULT 0", lastUpdate: "INT" },
  MobileConfig_20180320: {
    parId: "TEXT PRIMARY KEY",
    parCode: "TEXT",
    parName: "TEXT",
    parValue: "TEXT",
    orderNo: "INT",
    description: "TEXT",
    lastModified: "INT",
    lastModifiedText: "TEXT",
    status: "INT",
  },
  PNCacheData01: { name: "TEXT UNIQUE", value: "CLOB", language: "TEXT", dataType: "TEXT", lastUpdate: "INT" },
};

export function createTable(table: string): string {
  const columns = Object.entries(TABLES[table] ?? {}).map(([name, type]) => `${name} ${type}`);
  return `CREATE TABLE IF NOT EXISTS ${table} (${columns.join(", ")})`;
}

/** Names can't travel as parameters, so only those of the list above come into a statement. */
export function areKnown(table: string, columns: string[]): boolean {
  const known = Object.hasOwn(TABLES, table) ? TABLES[table] : undefined;
  return known !== undefined && columns.every((column) => Object.hasOwn(known, column));
}
