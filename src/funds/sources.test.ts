import { expect, test } from "vitest";
import { updateUser } from "../session/user.ts";
import type { Source } from "./functions.ts";
import { chosenSourceNumber, defaultAccount, defaultPaymentSource, listedSourceNumber, sourceLine } from "./sources.ts";

const source = (sourceObjectNumber: string, marks = "", more: Source = {}): Source => ({
  sourceObjectNumber,
  sourceDisplayName: `Tài khoản|${sourceObjectNumber}`,
  sourceDefault: marks.includes("Y") ? "Y" : "N",
  primarySource: marks.includes("1") ? "1" : "0",
  ...more,
});
const nameless = { sourceDisplayName: undefined };

test.each([
  ["the one marked default", [source("a", "1"), source("b", "Y")], "b", "a"],
  ["the last of several defaults", [source("a", "Y"), source("b", "Y"), source("c", "Y", nameless)], "b", "a"],
  ["none marked", [source("a"), source("b")], "a", "a"],
  ["a default without a name", [source("a"), source("b", "Y", nameless)], "a", "a"],
  ["a nameless first, when nothing else decides", [source("a", "", nameless), source("b")], "a", "a"],
  ["several primary ones", [source("a", "1"), source("b", "1"), source("c")], "a", "b"],
  ["the primary default before later primary ones", [source("a", "1"), source("b", "1Y"), source("c", "1")], "b", "b"],
  ["none at all", [], undefined, undefined],
])("payments and other services start with different sources: %s", (_, all, payment, account) => {
  expect([defaultPaymentSource(all)?.sourceObjectNumber, defaultAccount(all)?.sourceObjectNumber]).toEqual([payment, account]);
});

test("the wanted account is preferred to any default, and the last with its number is taken", () => {
  const all = [source("a", "1Y"), source("b"), source("b", "", { sourceId: "2" })];
  expect(defaultAccount(all, "b")?.sourceId).toBe("2");
  expect(defaultAccount(all, "unknown")?.sourceObjectNumber).toBe("a");
});

test("the only wallet is shown with the customer's phone number, a card never with its full number", () => {
  updateUser({ userName: "0912345678" });
  const wallet = source("W1", "", { sourceType: "COREPN" });
  const card = source("9704180012344321", "", { sourceType: "X_CORECARD", sourceDisplayName: "Thẻ|9704 **** 4321" });
  const account = source("100200", "", { sourceType: "BANK", sourceDisplayName: "Lương|1002.." });
  const all = [wallet, card, account];
  const both = (shown: Source, of = all) => [chosenSourceNumber(shown, of), listedSourceNumber(shown, of)];
  expect(both(wallet)).toEqual(["0912345678", "0912345678"]);
  expect(both(wallet, [...all, wallet])).toEqual(["W1", "W1"]);
  expect(both(card)).toEqual(["9704\u00a0****\u00a04321", "9704\u00a0****\u00a04321"]);
  expect(both(account)).toEqual(["100200", "1002.."]);
  expect(both({ ...card, sourceDisplayName: "Thẻ" })).toEqual(["9704\u00a0****\u00a04321", "9704\u00a0****\u00a04321"]);
  expect(both({ ...card, sourceDisplayName: "Thẻ", sourceObjectNumber: undefined })).toEqual(["", ""]);
});

test.each([
  [source("1002"), "Tài khoản 1002"],
  [source("1002", "", { sourceDisplayName: "Lương" }), "Lương 1002"],
  [source("1002", "", nameless), "1002"],
  [source("9704180012344321", "", { sourceType: "CORECARD", sourceDisplayName: "Thẻ" }), "Thẻ 9704\u00a0****\u00a04321"],
])("the source %j is shown on one line as %j", (shown, line) => {
  expect(sourceLine(shown)).toBe(line);
});
