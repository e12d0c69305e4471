import { expect, test } from "vitest";
import { usePhone } from "../../../phone/person.ts";
import { verificationLevelOf, waysToVerify } from "./level.ts";

test.each([
  { identifyId: "0", ways: ["online", "internetBanking", "counter"] },
  { identifyId: "0", old: true, ways: ["online", "counter"] },
  { identifyId: "21", ways: ["online", "internetBanking", "counter"] },
  { identifyId: "2", ways: ["internetBanking", "counter"] },
  { identifyId: "1", old: true, ways: ["online", "internetBanking", "counter"] },
  { identifyId: "1", stars: 5 },
  { identifyId: "3", stars: 3 },
  { identifyId: "23", stars: 4, improves: true },
  { identifyId: "9", stars: 0 },
  { identifyId: "toString", stars: 0 },
])("identifyId $identifyId offers the ways $ways, or shows $stars stars", ({ identifyId, old, ways, stars, improves }) => {
  const customer = { identifyId, ...(old && { registerInfoBy: "OLDDB", registerVerifyStatus: "0" }) };
  expect(waysToVerify(customer)).toEqual(ways);
  const level = verificationLevelOf(customer);
  if (!ways) expect([level.stars, level.canImprove]).toEqual([stars, improves]);
});

test("the page shows how well the account is verified, or the ways to verify it better", async () => {
  const { bank, tap, see, notSee, callPage } = await usePhone({ signedIn: true, allServices: true });
  const { ask } = bank;
  let identifyId = "23";
  bank.ask = async (fn, ...more) => ({
    ...((await ask(fn, ...more)) as object),
    ...(fn === "getCustomer" && { customer: { identifyId } }),
  });
  await tap("Cài đặt");
  await tap("Mức xác thực");
  await see("qua Internet Banking");
  await see("Xác thực tại điểm GD");
  identifyId = "2";
  callPage("AuthenAccount.startPage", "{}");
  await see("Xác thực qua Internet Banking");
  await notSee("Xác thực online");
});
