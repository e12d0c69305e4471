/** All tables with their columns. Give a table a new name when you change it, so that the app never reads rows of an earlier version. */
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

/** Returns the statement that creates a table unless it exists. */
export function createTable(table: string): string {
  const columns = Object.entries(TABLES[table] ?? {}).map(([name, type]) => `${name} ${type}`);
  return `CREATE TABLE IF NOT EXISTS ${table} (${columns.join(", ")})`;
}

/** True when the table is known and has all these columns. Other names must never get into a statement, as names can't be parameters. */
export function hasColumns(table: string, columns: string[]): boolean {
  const known = Object.hasOwn(TABLES, table) ? TABLES[table] : undefined;
  return known !== undefined && columns.every((column) => Object.hasOwn(known, column));
}
