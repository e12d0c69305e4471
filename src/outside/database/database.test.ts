/*
 * Runs the databases against the real engine, in a page inside an iframe that the tests share
 * through `app`. Writes are mostly not awaited: the engine queues all transactions of a page, so a
 * read that is awaited afterwards sees them. The tests share stored rows and depend on their
 * order: the first needs the tables that the setup has emptied, and a later one closes the page
 * and puts a new one into `app`.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import type { SqlRow } from "./engine.ts";
import type { MobileConfigRecord } from "./mobileConfig.ts";
import { buildDeleteQuery, buildInsertQuery, buildUpdateQuery } from "./statements.ts";

/** Starts the app's databases in a page of its own. `close` removes the page with its engine. */
async function launch() {
  const frame = document.createElement("iframe");
  document.body.append(frame);
  const page = frame.contentWindow as Window & { eval(code: string): Promise<never> };
  // Importing through the frame's own `eval` gives the frame its own copy of each module, and so
  // its own transaction queue and worker. A plain import here would share them between launches.
  const load = (file: string) => page.eval(`import("${new URL(file, import.meta.url)}")`);
  const database: typeof import("./appDatabase.ts") = await load("appDatabase.ts");
  const cache: typeof import("./cacheDatabase.ts") = await load("cacheDatabase.ts");
  const { SQLiteHelper }: typeof import("./sqliteHelper.ts") = await load("sqliteHelper.ts");
  return { database, cache, SQLiteHelper, close: () => frame.remove() };
}

let app: Awaited<ReturnType<typeof launch>>;

const answerOf = <T>(ask: (done: (answer: T) => void) => void) => new Promise<T>(ask);
/**
 * The default is read at each call, so the helper follows `app` after a relaunch.
 */
const config = (name: string, { database } = app) => answerOf<SqlRow[]>((done) => database.getConfig(name, done));
/**
 * The answer's shape depends on the number of matches: one gives the row itself, none or several
 * give a list.
 */
const mobileConfig = (filter: MobileConfigRecord) =>
  answerOf<SqlRow | SqlRow[]>((done) => app.database.getMobileConfig(filter, done));

beforeAll(async () => {
  app = await launch();
  app.database.clearAllConfig();
  app.database.removeAllMobileConfig();
  // This wait also covers the two calls before it, as their statements are ahead in the same
  // queue.
  await app.cache.removeAll();
});
afterAll(() => app.close());

test("an empty table has no settings, and a default time as its last change", async () => {
  expect(await answerOf((done) => app.database.getLastModifiedConfig(done))).toBe("01/01/2015 00:00");
  expect(await app.database.countMobileConfig()).toBe(0);
  expect(await mobileConfig({ parCode: "MENU" })).toEqual([]);
});

test("a value with SQL in it is stored as plain text", async () => {
  const hostile = "'); DROP TABLE AppConfig31; --";
  app.database.setConfig(hostile, "second", 2);
  app.database.setConfig(hostile, hostile, 1);
  // The row with `pos` 1 comes first although it was stored last.
  const rows = await config(hostile);
  expect(rows).toMatchObject([{ propName: hostile, propValue: hostile, pos: 1, propType: "" }, { propValue: "second" }]);
});

test("an unknown table or column name gives an empty statement", () => {
  const refused = { sql: "", params: [] };
  const hostile = "propName = 'a' OR 1 = 1 --";
  expect(buildDeleteQuery("AppConfig31; DROP TABLE AppConfig31", {})).toEqual(refused);
  // Every object inherits `constructor`, so a lookup that didn't check for own properties would
  // accept it as a table.
  expect(buildDeleteQuery("constructor", {})).toEqual(refused);
  expect(buildDeleteQuery("AppConfig31", { [hostile]: 1 })).toEqual(refused);
  expect(buildInsertQuery("AppConfig31", { propName: "a", [hostile]: 1 })).toEqual(refused);
  expect(buildUpdateQuery("AppConfig31", { [hostile]: 1 }, { pos: 1 })).toEqual(refused);
  // A missing value means different things in the two parts: as a field it is written as null, as
  // a condition it is dropped.
  expect(buildUpdateQuery("AppConfig31", { propValue: undefined, pos: 1 }, { propName: "a", propType: null })).toEqual({
    sql: "UPDATE AppConfig31 SET propValue = ?, pos = ? WHERE 1=1  AND propName = ?",
    params: [null, 1, "a"],
  });
});

test("a setting is replaced, found and removed by its code, name and id", async () => {
  const entry = { parId: "1", parCode: "PAY", parName: "MIN", parValue: 10_000, orderNo: 1, lastModified: "25/12/2026 09:41" };
  app.database.setMobileConfig({ ...entry, description: "old" });
  // Same code, name and id, so the first row is updated. The description left out here overwrites
  // "old" with null.
  app.database.setMobileConfig({ ...entry, parValue: { least: 5 } });
  const saved = await mobileConfig({ parCode: "PAY" });
  expect(saved).toMatchObject({
    parValue: '{"least":5}',
    description: null,
    lastModified: new Date(2026, 11, 25, 9, 41).getTime(),
  });

  // A setting from the table can be saved again and keeps its time
  app.database.setMobileConfig({ ...saved, parValue: "7" });
  expect(await mobileConfig({ parCode: "PAY" })).toEqual({ ...saved, parValue: "7" });

  // February 31st would roll over to March 3rd. The text then no longer matches the date, so the
  // time becomes 0 and doesn't count as the last change.
  app.database.setMobileConfig({ parId: "2", parCode: "PAY", parName: "MAX", lastModified: "31/02/2027 00:00" });
  expect(await mobileConfig({ parCode: "PAY" })).toMatchObject([{ parName: "MIN" }, { parName: "MAX", lastModified: 0 }]);
  expect(await answerOf((done) => app.database.getLastModifiedConfig(done))).toBe("25/12/2026 09:41");

  // Without a code and a name nothing is removed, so both rows remain.
  app.database.removeMobileConfig(undefined, undefined, 1);
  expect(await app.database.countMobileConfig()).toBe(2);
  app.database.removeMobileConfig("PAY", "MIN");
  expect(await mobileConfig({ parCode: "PAY" })).toMatchObject({ parName: "MAX" });
});

describe("the cache", () => {
  // "12" survives a round trip through a number and comes back as one. "0912345678" would become
  // 912345678, so it is kept as JSON. [7] also reads as "7", but isn't a finite number itself.
  test.each([
    ["12", 12],
    ["0912345678", "0912345678"],
    [{ list: [1] }, { list: [1] }],
    [[7], [7]],
    [false, false],
  ])("gives %j back as %j", async (value, expected) => {
    const { cache } = app;
    await cache.putCache("value", value);
    expect(await cache.getCache("value")).toEqual(expected);
  });

  test("stores a name in one language only, and rejects it in another", async () => {
    const { cache } = app;
    await cache.putCache("home", "Trang chủ", "vi");
    // The update finds no row for "en", so the insert runs and breaks the unique name. The
    // engine's message reaches the caller.
    await expect(cache.putCache("home", "Home", "en")).rejects.toThrow("UNIQUE");
    await expect(cache.putCache("home", "")).rejects.toThrow();
    expect([await cache.getCache("home", "vi"), await cache.getCache("home", "en")]).toEqual(["Trang chủ", undefined]);
  });
});

test("statements that a callback adds run in the same transaction", async () => {
  const helper = new app.SQLiteHelper("pnapp");
  const order: string[] = [];
  const note = (what: string) => () => order.push(what);
  // Before the helper is opened the statement is dropped without calling back, so this note must
  // be missing from the order.
  helper.execSQL("SELECT 0", [], note("never: not opened"));
  helper.openDatabase();
  helper.execSQL("SELECT 1", [], (_, transaction) => transaction.run("SELECT 2", [], note("added")));
  // The first statement fails for want of a column, which doesn't end the transaction, so the
  // fallback can still run in it.
  await helper.execSQL2("SELECT nothing", [], "SELECT 3", [], note("fallback"));
  expect(order).toEqual(["added", "fallback"]);
});

test("stored values stay when the app is closed", async () => {
  app.database.setConfig("kept", "yes");
  // Reading waits for the queued write. Closing the page earlier could lose it.
  await config("kept");
  app.close();
  app = await launch();
  expect(await config("kept")).toMatchObject([{ propValue: "yes" }]);
});

test("a page that can't open the files works in memory and doesn't damage them", async () => {
  app.database.setConfig("mine", 1);
  await config("mine");
  // The first page's worker still holds the files, so the second gives up after three attempts and
  // opens its databases in memory.
  const other = await launch();
  other.database.setConfig("mine", 2);
  expect(await config("mine", other)).toMatchObject([{ propValue: "2" }]);
  other.close();
  expect(await config("mine")).toMatchObject([{ propValue: "1" }]);
});
